import type { SaleAction } from '../../core/enums';
import { isUnanswered } from '../../core/http/failure.rules';
import type { PosSale } from '../../core/records/sale.model';
import type { Agent } from './agent';
import { isNothing, listOf } from './replies.rules';

/**
 * The open sales and the last order number, which the stations of a location share; the master station's agent
 * keeps them. A key that it does not know gives null; a rejection means that nobody can tell.
 */
export const saleStoreOperations = (agent: Agent) => {
  const keys = async () => listOf<string>(await agent.get('master', 'pos_sales_keys/'));

  /** An agent may fail over a key that it doesn't have. When it breaks down, its list of keys tells which it was. */
  const stored = async <T>(key: string, read: Promise<T | null>): Promise<T | null> => {
    try {
      const value = await read;
      return isNothing(value) ? null : value;
    } catch (error) {
      if (isUnanswered(error) || (await keys()).includes(key)) throw error;
      return null;
    }
  };

  return {
    /** Forgets all sales of all locations. */
    posInit: () => agent.get('master', 'pos_init/'),

    /** Whether the master station says that it works. Never rejects. */
    getPosStatus: (within?: number) => agent.isMasterReady(within),

    /** Whether it has answered a moment ago, and no request has failed since. Asks nobody. */
    hasMasterAnswered: (within: number) => agent.hasMasterAnswered(within),

    /** Whether it answers at all. Never rejects. */
    isMasterThere: (within?: number) => agent.isMasterThere(within),

    getPosSalesKeys: keys,

    /** The sales of all locations, by their keys. */
    getPosSales: async (): Promise<Record<string, PosSale>> =>
      (await agent.get<Record<string, PosSale> | null>('master', 'pos_sales/')) ?? {},

    getPosSale: (key: string): Promise<PosSale | null> =>
      stored(key, agent.get<PosSale | null>('master', `pos_sale/${segment(key)}`)),

    /**
     * Saves the sale and gives its new stamp. A copy older than the stored one is refused with the code
     * "sale_out_of_date"; one that was not answered may have been saved all the same.
     */
    setPosSale: (key: string, sale: PosSale): Promise<{ updated: string }> =>
      agent.post('master', `pos_sale/${segment(key)}`, sale),

    removePosSale: (key: string, action?: SaleAction): Promise<unknown> =>
      agent.post('master', `pos_sale/${segment(key)}/delete${action ? `?log_action=${action}` : ''}`),

    setPosSaleActive: (key: string, guid: string) =>
      agent.post('master', `set_pos_sale_active/${segment(key)}`, { guid }),
    getPosSaleActiveGuid: (key: string) => agent.get('master', `pos_sale_active/${segment(key)}`),
    removePosSaleActive: (key: string) => agent.post('master', `remove_pos_sale_active/${segment(key)}`),

    getPosLastSale: (key: string) => stored(key, agent.get('master', `pos_last_sale/${segment(key)}`)),
    setPosLastSale: (key: string, number: number | string) =>
      agent.post('master', `set_pos_last_sale/${segment(key)}`, { number }),
    removePosLastSale: (key: string) => agent.post('master', `remove_pos_last_sale/${segment(key)}`),

    /** The text as it was written. */
    getPosLastOrderNumber: (key: string): Promise<string | null> =>
      stored(key, agent.getPlain<string | null>('master', `pos_last_order_number/${segment(key)}`)),
    setPosLastOrderNumber: (key: string, number: string) =>
      agent.post('master', `set_pos_last_order_number/${segment(key)}`, { number }),
    removePosLastOrderNumber: (key: string) =>
      agent.post('master', `remove_pos_last_order_number/${segment(key)}`),
  };
};

const segment = encodeURIComponent;
