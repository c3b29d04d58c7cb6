global using NetworkMessage;
