import { randomUUID } from 'node:crypto';
import type { PosSale } from '../src/app/core/records/sale.model.ts';
import type { SettingsValues } from '../src/app/core/session/settings-table.rules.ts';
import { type AuthUser, userRecordFrom } from '../src/app/core/session/user-record.rules.ts';
import { getSaleActivePriceLine } from '../src/app/sale/sale.rules.ts';
import { newPosSaleDetail } from '../src/app/sale/lines/lines.rules.ts';
import { newSale } from '../src/app/sale/new-sale.rules.ts';
import { saleKeys } from '../src/app/sale/store/sale-keys.ts';
import { withTotals } from '../src/app/sale/totals.rules.ts';
import { lineOfProduct } from '../src/app/sale-view/adding/product-line.rules.ts';
import { saleSettings } from '../src/testing/sale-settings.ts';
import { settingsOf } from '../src/testing/settings-of.ts';
import { userRecord } from '../simulator/cloud/session/user-record.ts';
import type { Control, Scene as Settings } from '../simulator/control.ts';

/** A sale that is open before its journey begins. */
interface OpenSale {
  /** Where tables are billed, the table's; else 1 is the one that the till shows first. */
  number: number;
  /** Units of each product, by its code. */
  lines: Record<string, number>;
  /** What else is to be so, such as `is_take_away`. */
  more?: Partial<PosSale>;
}

/** A day at a till that has begun already: its session is open. */
export interface Scene extends Settings {
  till?: string;
  sales?: OpenSale[];
}

/** Puts the sales where this till looks for them. Gives what it finds in its own memory. */
export function setScene(
  cloud: Control,
  { sales = [], till, ...settings }: Scene,
): { token: string; stored: Record<string, string> } {
  const { company, config } = settings;
  cloud.change({ ...settings, config: { app_ask_session_till_open_value: false, ...config } });
  const token = cloud.signIn({ company, till });
  const record = userRecordFrom(userRecord(cloud.world, cloud.world.seat(token)!, token));
  const session = settingsOf(record);
  const stored: Record<string, string> = {};
  for (const sale of sales.map((each) => openSale(each, record))) {
    const key = saleKeys.openSales(session) + sale.guid;
    if (session.locationPosUseMultiStation) cloud.station().sales.save(key, sale, cloud.world.now());
    else stored[`CapacitorStorage.${key}`] = JSON.stringify({ ...sale, updated: sale.created });
  }
  return { token, stored };
}

/** What the till would have stored for such touches. */
function openSale({ number, lines, more }: OpenSale, record: AuthUser): PosSale {
  const { formats } = saleSettings();
  const own = { formats, now: () => new Date(), getSerieOfflineByNature: () => null };
  const settings: SettingsValues & typeof own = Object.assign(Object.create(settingsOf(record)), own);
  const tables = settings.isPosBillingSystemTables
    ? settings.restZones.flatMap((zone) => (zone.tables ?? []).map((table) => ({ zone, table })))
    : [];
  const place = tables.find(({ table }) => table.table_number === number);
  const seating = place ? { ...place, seats: 1, showsSeats: false } : null;
  const empty = newSale({ number, guid: randomUUID(), now: new Date(), seating }, settings)!;

  const library = record.terminal__mobile_products_library;
  const price = getSaleActivePriceLine(empty.price_line, library, settings.priceLines.length)!;
  const facts = { useLongDescription: false, readAmount: formats.getFloat };
  const details = Object.entries(lines).map(([code, units]) => {
    const product = library.find((each) => each.code === code);
    if (!product) throw new Error(`No product ${code}`);
    return newPosSaleDetail(lineOfProduct(code, product, price, { ...facts, units }), settings);
  });
  return withTotals({ ...empty, details, ...more }, settings);
}
