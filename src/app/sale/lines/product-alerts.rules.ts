/*
 * Turns the error code and messages that came with a product into one alert for the operator, or
 * null when there are neither. `productAlert` decides whether there is anything to tell and fills
 * the gaps that `alertOf`, which picks the wording by code, leaves open. Nothing is displayed
 * here: the caller shows the alert and acts on `blocks`.
 */
import { html } from '../../core/formats/markup.rules';
import type { LibraryProduct, ProductInfo, ProductInfoError } from '../../core/records/product.model';
import type { SaleFormats } from '../sale-settings.model';

interface ProductAlert {
  /** The product may not be sold; otherwise the operator is only told. */
  blocks: boolean;
  title: string;
  text: string;
}

interface AlertFacts {
  formats: SaleFormats;
  maxValueQuantityPos: number;
  maxValuePricesPos: number;
  product: LibraryProduct | null;
}

/** What the cloud service has to say against selling a product, if anything. */
export function productAlert(info: ProductInfo, facts: AlertFacts): ProductAlert | null {
  // `errors` may be absent, one text or a list: wrapping and flattening makes a list of each, and
  // an empty one joins to ''.
  const said = [info.errors ?? []].flat().join('<br>');
  if (!said && !info.error_code) return null;
  // Blocking is the default, so an entry has to say `blocks: false` to let the product be sold. A
  // code without an entry blocks, too.
  const { blocks = true, title = '', text } = alertOf(info, facts);
  // `||` and not `??`: the '' that `notFound` gives has to yield to the service's own messages,
  // and without these to the product code.
  return { blocks, title, text: text || said || html`Código: ${info.code || '--'}` };
}

function alertOf(info: ProductInfo, facts: AlertFacts): Partial<ProductAlert> {
  const { formats, maxValueQuantityPos, maxValuePricesPos, product } = facts;
  const { current_stock, updated_stock, expiration_date } = info.error_args ?? {};
  const stock = html`Stock Actual: ${current_stock ?? '--'}<br />Stock Actualizado: ${updated_stock ?? '--'}`;
  const expired = {
    title: 'DATA DE VALIDADE EXPIRADA!',
    text: html`VALIDADE: ${expiration_date || '--'}`,
  };
  const notFound = {
    title: 'PRODUTO NÃO ENCONTRADO!',
    text: info.errors?.length ? '' : html`Não existe nenhum produto com o código "${info.code}"`,
  };
  // All entries are built on each call, whichever code came, so each has to cope with details that
  // belong to another code.
  const alerts: Record<ProductInfoError, Partial<ProductAlert>> = {
    not_found: notFound,
    alert_product: {
      blocks: false,
      title: product ? html`AVISO DE ARTIGO! - ${product.description}` : 'AVISO DE ARTIGO!',
    },
    no_stock: { title: 'STOCK INSUFICIENTE!', text: stock },
    alert_stock: { blocks: false, title: 'STOCK FICARÁ NEGATIVO!', text: stock },
    alert_expiration_date: { blocks: false, ...expired },
    block_expiration_date: expired,
    qty_overflow: {
      title: 'QUANTIDADE ACIMA DO PERMITIDO!',
      text: `Valor: ${formats.renderFormatQuantity(info.base_qty)}<br>Máximo: ${formats.renderFormatQuantity(maxValueQuantityPos)}`,
    },
    price_overflow: {
      title: 'PREÇO ACIMA DO PERMITIDO!',
      text: `Valor: ${formats.renderFormatCurrency(info.line_unit_value)}<br>Máximo: ${formats.renderFormatCurrency(maxValuePricesPos)}`,
    },
  };
  // Messages without a code count as a product not found. A code that the type doesn't list gives
  // {}, which leaves everything to the defaults in `productAlert`.
  return info.error_code ? (alerts[info.error_code] ?? {}) : notFound;
}
