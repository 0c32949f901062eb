#pragma once
// The door of this folder: customers, suppliers and agents.

void AbrirAgentesLista();     // the list of agents
void EditarAgenteApuntado();  // the card of the agent that `rag` points at
