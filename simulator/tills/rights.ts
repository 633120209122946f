import type { Provider } from '@angular/core';
import { SelectorsService } from '../../src/app/components/pickers/selectors.service.ts';
import { Cancelled, dropCancelled } from '../../src/app/core/cancelled.ts';
import type { Access } from '../../src/app/core/rights/permissions.rules.ts';
import { RIGHTS } from '../../src/app/core/rights/rights.rules.ts';
import { ActiveSalesmanService } from '../../src/app/salesman/active-salesman.service.ts';
import { type Till, tillsBesideSimulator } from './till.ts';

/** One of the rights that the till knows. */
type Right = keyof typeof RIGHTS;

/** Gives the entries of a menu, a list or a form, as far as the till offers them. */
type Offer = (till: Till) => readonly unknown[] | Promise<readonly unknown[]>;

/** Something that takes a right. `scene` is what `prepare` has made of the till before. */
type Deed<Scene> = (till: Till, scene: Scene) => Promise<unknown>;

interface Setting<Scene> {
  /** The counter of the café when left out. At the restaurant's terrace works Tiago, who learns the trade. */
  place?: 'counter' | 'terrace';
  providers?: Provider[];
  /** Keys of the user record. */
  record?: Record<string, unknown>;
  /** Runs before each deed. */
  prepare?: (till: Till) => Promise<Scene>;
}

const TIAGO = 4;

/** All that a shop can have: only the right decides. */
const RECORD = {
  config_system__use_pos_shipment_guides: true,
  config_system__use_product_reservations: true,
  config_system__use_laundry_options: true,
  config_system__use_work_sheet_for_laundry: true,
  config_system__use_stock_management: true,
  config_system__use_internal_consumption: true,
  terminal__pos_use_layout_tabs: true,
};

/** What a right consists of at the cloud service: `invoices:add` and `pos_create_invoices:view`. */
function partsOf(right: Right): string[] {
  const parts: string[] = [];
  RIGHTS[right]((key: string, access: Access) => parts.push(`${key}:${access}`) > 0, {
    permissions: {},
    permissionsActiveSalesman: null,
    hasFeatureAccounts: true,
    isSalesman: false,
    usePosShipmentGuides: true,
    useGlobalTransportDocuments: true,
  });
  return parts;
}

/**
 * For the file `rights.till.spec.ts` of each folder: takes the rights away one by one, from everybody. Who lacks one
 * finds the entry missing (`offers`), or reads why he may not, and nothing is sent (`refuses`).
 */
export function tillsWithoutRights<Scene = undefined>(setting: Setting<Scene> = {}) {
  const { place = 'counter', providers, record, prepare } = setting;
  const tills = tillsBesideSimulator();

  async function tillWithout(right?: Right): Promise<Till> {
    const company = place === 'counter' ? 'MARE' : 'FAROIS';
    const withoutRights = right ? partsOf(right) : [];
    tills.control.change({ company, record: { ...RECORD, ...record }, withoutRights });
    const till = await tills[place](providers);
    if (place === 'terrace') till.get(ActiveSalesmanService).setActiveSalesman(TIAGO);
    return till;
  }

  /** What changes something, at the cloud service or among the stored sales. */
  const changes = () => [
    ...tills.control.requests().filter(({ method }) => method === 'POST'),
    ...tills.control.agentCalls('pos_sale/').filter(({ method }) => method !== 'GET'),
  ];

  return {
    tills,

    /** Each entry is there, and gone without its right. */
    offers(where: string, entries: Record<string, Right>, offer: Offer): void {
      it.each(Object.entries(entries))(`${where}: "%s" takes %s`, async (entry, right) => {
        const offered = async (till: Till) => (await offer(till)).map(String);
        expect(await offered(await tillWithout())).toContain(entry);
        tills.control.reset();
        expect(await offered(await tillWithout(right))).not.toContain(entry);
      });
    },

    /** Without the right, the deed ends with this alert. */
    refuses(right: Right, alert: string, deed: Deed<Scene>): void {
      it(`without ${right} one reads "${alert}"`, async () => {
        const till = await tillWithout(right);
        const scene = (await prepare?.(till)) as Scene;
        const before = changes();
        const done = deed(till, scene).catch(dropCancelled);
        await vi.waitFor(() => expect(till.alert).toBeDefined());
        expect(till.alert).toBe(alert);
        till.answer(false);
        await done;
        expect(changes()).toEqual(before);
      });
    },
  };
}

/** What the operator could choose from where the work asks him last; he has given these answers before. */
export function choicesOf(work: (till: Till) => Promise<unknown>, ...answers: number[]): Offer {
  return async (till) => {
    const selectors = till.get(SelectorsService);
    const choose = vi.spyOn(selectors, 'openSelectOptionModal').mockRejectedValue(new Cancelled());
    for (const answer of answers) choose.mockResolvedValueOnce(answer);
    const pick = vi.spyOn(selectors, 'openSelectItemModal').mockRejectedValue(new Cancelled());
    await work(till).catch(dropCancelled);
    const options = pick.mock.lastCall?.[0] ?? choose.mock.lastCall?.[0] ?? [];
    return options.map(({ value, id }) => value ?? id);
  };
}
