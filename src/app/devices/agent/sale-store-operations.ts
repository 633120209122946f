import type { Agent } from './agent';

/** The open sales that the stations of a location share; the master station's agent keeps them. */
export const saleStoreOperations = (agent: Agent) => ({
  /** The sales of all locations, by their keys. */
  getPosSales: async <Sale>(): Promise<Record<string, Sale>> =>
    (await agent.get<Record<string, Sale> | null>('master', 'pos_sales/')) ?? {},
});
