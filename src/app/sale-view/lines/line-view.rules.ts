import type { DetailOrderMessage, SaleDetail } from '../../core/records/sale.model';
import { messageText } from '../../sale/kitchen/messages.rules';
import { messageQuantity } from '../../sale/lines/line-units.rules';

/** What the look of a line depends on besides the line. */
export interface LineSettings {
  /** The terminal's layout mode: what it sells, not which of the four layouts the page has. */
  mode: 'touch' | 'restaurant' | 'checkout';
  isPosBillingSystemTables: boolean;
  posUseOrders: boolean;
  askLaundryHangerInDetails: boolean;
  hangerDescription: string;
  useLongDescription: boolean;
  /** Writes a number with the company's separators and no more decimals than it has. */
  renderFormat(value: number): string;
}

interface LineMessage {
  text: string;
  isSeparator: boolean;
  /** What it adds to the line's price. */
  extra: string;
}

interface LineView {
  /** Where the line stands with the kitchen, as the colour of its bar. */
  bar: 'danger' | 'warning' | 'success' | null;
  isAnnulment: boolean;
  /** In a column of its own before the name, outside the touch layout. */
  quantity: string;
  /** "2 UNI", on the line below the name or in the place of the amount. */
  units: string;
  unitValue: string;
  details: readonly string[];
  longDescription: string;
  messages: readonly LineMessage[];
  total: string;
}

export function lineView(line: SaleDetail, isValued: boolean, settings: LineSettings): LineView {
  const isTicket = settings.mode === 'touch';
  const quantity = settings.renderFormat(line.base_qty);
  const units = isTicket ? `${quantity} ${line.measure_unit_code || 'UNI'}` : '';
  const showsTotal = isValued && !line.is_menu_child;
  return {
    bar: kitchenBar(line, settings),
    isAnnulment: isPendingAnnulment(line, settings) && settings.posUseOrders,
    quantity: isTicket || line.is_menu_child ? '' : quantity,
    units,
    unitValue: isTicket && isValued ? (line._line_unit_value ?? '') : '',
    details: detailsOf(line, settings),
    longDescription: settings.useLongDescription ? (line.long_description ?? '') : '',
    messages:
      settings.mode === 'restaurant' && settings.posUseOrders ? messagesOf(line, showsTotal, settings) : [],
    total: showsTotal ? (line._line_total_value ?? '') : '',
  };
}

function kitchenBar(line: SaleDetail, settings: LineSettings): LineView['bar'] {
  if (line.is_menu_child) return null;
  if (isPendingAnnulment(line, settings)) return 'danger';
  if (line.in_table_consults && (line.order || !settings.posUseOrders)) return 'warning';
  return line.order ? 'success' : null;
}

/** Takes back units that the kitchen has, and the kitchen does not know it yet. */
function isPendingAnnulment(
  { order, base_qty }: SaleDetail,
  { isPosBillingSystemTables, mode }: LineSettings,
): boolean {
  // Lines from other stations may lack the mark; those are no annulments.
  return isPosBillingSystemTables && mode !== 'checkout' && order === false && base_qty < 0;
}

function detailsOf(line: SaleDetail, settings: LineSettings): string[] {
  const asksHanger = line.is_laundry && settings.askLaundryHangerInDetails;
  return [
    (line.line_discount1 ?? 0) > 0 && `com Desconto de ${line._line_discount1}%`,
    line.use_sizes_colors && `Tamanho: ${line._size || '--'} | Cor: ${line._color || '--'}`,
    line.has_lots && `Lote: ${line.lot_number || '--'}`,
    line.use_serial_number && `Nº Série: ${(line.serial_number && line._serial_number) || '--'}`,
    asksHanger && `${settings.hangerDescription}: ${line.hanger_description || '--'}`,
  ].filter((text) => typeof text === 'string');
}

function messagesOf(line: SaleDetail, showsPrices: boolean, settings: LineSettings): LineMessage[] {
  const sign = line.base_qty < 0 ? '-' : '+';
  return (
    (line.order_messages ?? [])
      // Those of units that have left the line.
      .filter((message) => message.is_separator || messageQuantity(message) !== 0)
      .map((message) => ({
        text: message.is_separator ? messageText(message) : countedText(message, settings),
        isSeparator: Boolean(message.is_separator),
        extra:
          showsPrices && message.extraProductId ? `${sign} ${message._extraProductTotalPrice ?? ''}` : '',
      }))
  );
}

const countedText = (message: DetailOrderMessage, { renderFormat }: LineSettings) =>
  `${renderFormat(messageQuantity(message))} x ${messageText(message)}`;
