import type { DetailOrderMessage, SaleDetail } from '../../core/records/sale.model';
import type { LibraryProduct } from '../../core/records/product.model';
import { isSameId } from '../../core/utils/values.rules';
import { withIdentity } from './line-identity.rules';
import { messageQuantity } from './line-units.rules';

/** Where the products of extras are looked up: the terminal's product library. */
export interface ProductLookup {
  getProductLibrary(code: string): LibraryProduct | null;
  getProductLibraryById(id: number | string): LibraryProduct | null;
}

interface ExpandSettings {
  /** The sale's salesman. */
  salesman?: number | null;
  products: ProductLookup;
  /** What keeps the new lines from merging, or 0. */
  timestamp: number;
}

/**
 * The lines as a document lists them: each product that was charged with a kitchen message stands as a line of its
 * own after the line that it belongs to, the later message first. What only the kitchen needs to know is gone, so
 * that units taken back meet those that were sent; never store these lines with an open sale.
 */
export function expandExtraProducts(
  lines: readonly SaleDetail[],
  settings: ExpandSettings,
): readonly SaleDetail[] {
  return lines.flatMap((line) => {
    const extras = (line.order_messages ?? []).filter((message) => message.extraProductId);
    return [
      withIdentity({
        ...line,
        // Units taken back count with the sent ones, also when the kitchen has not heard of it yet.
        order: line.order || line.base_qty < 0,
        order_number: '',
        order_messages: extras.map(chargedApart),
      }),
      ...extras.map((message) => extraLine(line, message, settings)).reverse(),
    ];
  });
}

/** The message stays, since it tells the line from others; its price has moved to the new line. */
function chargedApart(message: DetailOrderMessage): DetailOrderMessage {
  return { ...message, extraProductId: null, extraProductPrice: 0, extraProductTotalPrice: 0 };
}

function extraLine(parent: SaleDetail, message: DetailOrderMessage, settings: ExpandSettings): SaleDetail {
  const product = settings.products.getProductLibraryById(message.extraProductId ?? 0);
  const name = message.has_option ? message.option_description : message.description;
  return withIdentity({
    timestamp: settings.timestamp,
    code: product?.code ?? codeFromDefinition(parent, message, settings.products),
    base_qty: messageQuantity(message) * Math.sign(parent.base_qty),
    // As the sale has charged it: an extra never makes its line cheaper.
    line_unit_value: Math.max(message.extraProductPrice ?? 0, 0),
    short_description: `+ ${product?.short_description || name || ''}`,
    salesman: settings.salesman,
    line_discount1: 0,
    measure_unit: product ? product.measure_unit_id : parent.measure_unit,
    measure_unit_code: product ? product.measure_unit_code : parent.measure_unit_code,
    conversion_rate: 1,
    order: parent.order || parent.base_qty < 0,
    order_number: '',
    order_messages: [],
    order_group_id: `${parent.order_group_id ?? ''}-${product?.order_group_id ?? ''}`,
    order_group_description: product?.order_group_description,
    order_group_print_sequence_order: parent.order_group_print_sequence_order,
    order_printer_type: product?.order_printer_type,
    hash: '',
  });
}

/** A product that has left the library is still named by the message's own definition. */
function codeFromDefinition(
  parent: SaleDetail,
  message: DetailOrderMessage,
  products: ProductLookup,
): string {
  const definition = products
    .getProductLibrary(parent.code)
    ?.messages?.find(({ id }) => isSameId(id, message.id));
  const option = definition?.options?.find(({ id }) => isSameId(id, message.option_id));
  const code = (message.has_option ? option : definition)?.product?.code;
  if (code) return code;
  // Going on without it would give the product away.
  throw new Error(
    `O extra "${message.option_description || message.description}" de ${parent.short_description} já não existe nos artigos deste terminal. Retire-o da linha e tente novamente.`,
  );
}
