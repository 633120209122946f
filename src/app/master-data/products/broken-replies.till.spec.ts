/*
 * Makes the simulator answer badly and checks that the product services end in a cancellation that
 * callers know, not in some other error.
 */
import { Cancelled } from '../../core/cancelled';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { ProductActionsService } from './product-actions.service';
import { ProductImagesService } from './product-images.service';

const tills = tillsBesideSimulator();

it.each([null, [], {}])('nothing is offered for a product that came as %j', async (reply) => {
  const till = await tills.counter();
  // Status 200 with an empty body: the request itself succeeds, so the content has to be checked
  // to notice that no product came.
  tills.control.refuse('product/', 200, reply);
  const touched = till.get(ProductActionsService).openProductActions({ id: 1, short_description: 'Café' });
  await expect(touched).rejects.toBeInstanceOf(Cancelled);
  expect(till.alert).toBe('Erro ao Carregar Produto');
});

it('an album that can’t be read offers no pictures', async () => {
  const till = await tills.counter();
  tills.control.refuse('products_pos_image_bucket', 500);
  await expect(till.get(ProductImagesService).selectFromPOSAlbum()).rejects.toBeInstanceOf(Cancelled);
});
