/*
 * Checks what `productAlert` makes of the errors that come with a product: null when there are
 * none, otherwise whether the product is blocked and which title and text the operator reads.
 */
import type { ProductInfo } from '../../core/records/product.model';
import { aProduct } from '../../../testing/a-product';
import { saleSettings } from '../../../testing/sale-settings';
import { productAlert } from './product-alerts.rules';

/**
 * The library product is null throughout, and each row names just the fields that differ from a
 * plain TEA.
 */
const told = (info: Partial<ProductInfo>) =>
  productAlert({ ...aProduct('TEA'), ...info } as ProductInfo, { ...saleSettings(), product: null });

it.each<[string, Partial<ProductInfo>, object | null]>([
  ['nothing', {}, null],
  [
    'a product that is running out, which may be sold',
    { error_code: 'alert_stock', error_args: { current_stock: 1 } },
    { blocks: false, text: expect.stringMatching(/Stock Actual: 1.*Stock Actualizado: --/) },
  ],
  [
    'an unknown code',
    { errors: 'Não existe' },
    { blocks: true, title: 'PRODUTO NÃO ENCONTRADO!', text: 'Não existe' },
  ],
  [
    'a code that holds markup',
    { code: '<b>', error_code: 'not_found' },
    { text: 'Não existe nenhum produto com o código "&lt;b&gt;"' },
  ],
  [
    'a reason that the till does not know',
    { error_code: 'moon_phase' as ProductInfo['error_code'] },
    { blocks: true, title: '', text: 'Código: TEA' },
  ],
])('tells of %s', (_what, info, alert) => {
  // `toMatchObject` compares only the fields that a row names, so the markup row leaves `blocks`
  // open. Null needs a matcher of its own.
  if (alert) expect(told(info)).toMatchObject(alert);
  else expect(told(info)).toBeNull();
});
