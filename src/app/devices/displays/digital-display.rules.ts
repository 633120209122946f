/*
 * Turns a sale into the payload for the customer's digital screen. Each line becomes an item with
 * its amounts as text and two pieces of HTML: a description with the notes below it, and rows for
 * extras, menu items and a discount. The functions only compute from their arguments; how numbers
 * look is left to the formats that the caller passes in. Notes and extra rows both draw on the
 * same filtered messages, so they agree on which ones are shown.
 */
import { escapeHtml } from '../../core/formats/markup.rules';
import type { DigitalDisplayItem, DigitalDisplayPayload } from '../../core/records/agent.model';
import type { DeviceSettings } from '../../core/records/device-settings.model';
import type { DetailOrderMessage, PosSale, SaleDetail } from '../../core/records/sale.model';

/** Both without currency symbol; unit prices may have more decimals than a total. */
interface DisplayFormats {
  amount(value: number): string;
  unitPrice(value: number): string;
}

/** What the customer sees of the sale, and at the end what was paid; without lines an empty screen. */
export function getDisplayItems(
  sale: PosSale | null,
  settings: DeviceSettings,
  formats: DisplayFormats,
  { onFinalize = false } = {},
): DigitalDisplayPayload {
  // Computed before the check for an empty sale because both results carry them; a setting that is
  // missing becomes false.
  const flags = {
    keep_split_screen: Boolean(settings['keep_split_screen']),
    hide_items: Boolean(settings['hide_items']),
    hide_items_prices: Boolean(settings['hide_items_prices']),
  };
  // A sale without lines counts as no sale, even at the end. The total is a fixed text here and
  // does not go through the formats.
  if (!sale?.details.length) return { items: [], total: '0.00 EUR', ...flags };
  return {
    items: sale.details.map((line) => itemOf(line, formats)),
    total: formats.amount(sale.total_amount),
    totalBackground: false,
    ...((sale.global_discount1 ?? 0) > 0 && {
      totalExtra: {
        title: 'Desconto Global',
        value: `<div class="text-danger">${escapeHtml(sale._global_discount1 ?? sale.global_discount1)}%</div>`,
      },
    }),
    ...flags,
    ...(onFinalize && {
      onfinalize: true,
      party_name: sale.party_name ?? '',
      party_fiscal_number: sale.party_fiscal_number ?? '',
      received: formats.amount(sale.total_amount_received ?? 0),
      change: formats.amount(sale.amount_cash_change),
    }),
  };
}

function itemOf(line: SaleDetail, formats: DisplayFormats): DigitalDisplayItem {
  // An empty string here leaves `extras` out of the item altogether.
  const extras = rowsUnder(line);
  return {
    base_qty: line.base_qty,
    description: descriptionOf(line),
    line_unit_value: formats.unitPrice(line.line_unit_value),
    line_total_value: formats.amount(line.line_total_value ?? 0),
    line_discount1: line._line_discount1 ?? '',
    ...(extras && { extras }),
  };
}

/** Those of quantity 0 went with other units of the line. */
const messagesOf = ({ order_messages = [] }: SaleDetail) =>
  order_messages.filter(({ quantity }) => quantity !== 0);

/** Each of these is escaped where it is put into markup: it may hold whatever somebody typed. */
const textOf = (message: DetailOrderMessage): string =>
  escapeHtml(message.has_option ? message.option_description : message.description);

function descriptionOf(line: SaleDetail): string {
  // The notes are joined with a comma, so two of them give `<br>-> A,<br>-> B`; without notes no
  // `small` element is added.
  const notes = messagesOf(line).map((message) => `<br>-> ${textOf(message)}`);
  const small = notes.length ? `<small class="ml-5 fw-normal">${notes.join(',')}</small>` : '';
  return escapeHtml(line.short_description) + small;
}

const row = (...cells: string[]): string =>
  `<div class="d-flex text-uppercase text-dark" style="font-size: 0.85rem"><div style="width: 65px"></div>${cells.join('')}</div>`;

/**
 * Puts the messages first, then the menu items, then the discount. A message with quantity 2 and a
 * charge reads `2 x` and its text, with `+` and the price at the right; without a quantity it
 * counts as 1.
 */
function rowsUnder(line: SaleDetail): string {
  const messages = messagesOf(line).map((message) => {
    // The number decides whether there is a charge, while the text shown comes from the field with
    // the underscore.
    const isCharged = (message.extraProductTotalPrice ?? 0) > 0;
    const price = isCharged ? `+ ${escapeHtml(message._extraProductTotalPrice)}` : ' ';
    return row(
      `<div>${escapeHtml(message.quantity ?? 1)} x ${textOf(message)}</div>`,
      `<div class="text-danger" style="margin-left: auto; text-align: right">${price}</div>`,
    );
  });
  const menuItems = line.is_menu ? (line.menu_items ?? []) : [];
  const discount = line.line_discount1 ?? 0;
  // Prefers the text of the discount and falls back to the number only where the text is null or
  // undefined.
  const discountText = escapeHtml(line._line_discount1 ?? discount);
  return [
    ...messages,
    ...menuItems.map((item) => row(`<div># ${escapeHtml(item.short_description)}</div>`)),
    ...(discount > 0
      ? [`<div class="d-flex text-uppercase text-danger">Descontos: ${discountText}%</div>`]
      : []),
  ].join('');
}
