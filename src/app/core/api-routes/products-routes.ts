/*
 * Gathers the product requests in one object whose methods share nothing but the `cloud` given to
 * the factory. Products, messages, menu levels and menu items follow one pattern: a get reads the
 * `ServerForm` for a change, and a post to the same path carries it out. The paths are nested like
 * the data, so an item is reached through its level and its product. Replies are typed for the
 * compiler but not checked here.
 */
import type { Manner } from '../http/manner';
import type { LinkedOrderMessage } from '../records/order-message.model';
import type { MenuItemRow, MenuLevelRow } from '../records/menu.model';
import type {
  ImageBucketListing,
  LibraryProduct,
  Product,
  ProductInfo,
  ProductInfoQuery,
  ProductStocks,
} from '../records/product.model';
import type { ServerForm } from '../records/server-form.model';
import { CloudRequests, type Id, path, type QueryValues, type Values } from './cloud-requests';
import { disabled } from './disabled';

/** Products with their pictures, kitchen messages and menus. */
export const productsRoutes = (cloud: CloudRequests) => ({
  /** A list of `ProductRow`. */
  getProductsUrl: (priceLine?: Id, search?: string) =>
    cloud.url('products', productFilter(priceLine, search)),
  // Adds a limit of 100 to the filter that `getProductsUrl` uses. The reply type promises only an
  // `id` for a row, so other fields can't be read from it without widening the type.
  getProducts: (priceLine?: Id, search?: string) =>
    cloud.get<{ results: { id: number }[] }>('products', { ...productFilter(priceLine, search), limit: 100 }),
  getProduct: (id: Id) => cloud.get<Product>(path`product/${id}`),
  // Sends a request and resolves to a `LibraryProduct`, whereas `getProductsUrl` only makes an
  // address. The undefined holds the place of the query, so that `manner` arrives as the third
  // argument.
  getProductLibraryUrl: (id: Id, manner?: Manner) =>
    cloud.get<LibraryProduct>(path`product_library/${id}`, undefined, manner),
  /** The customer waits at the counter. */
  getProductInfo: (query: ProductInfoQuery) =>
    cloud.get<ProductInfo>('product/info', query, { within: 10_000 }),
  getAddProduct: (prefill?: QueryValues) => cloud.get<ServerForm>('product/new', prefill),
  addProduct: (values: Values) => cloud.post<Product>('product/new', values),
  getUpdateProduct: (id: Id) => cloud.get<ServerForm>(path`product/${id}/update`),
  updateProduct: (id: Id, values: Values) => cloud.post<Product>(path`product/${id}/update`, values),
  // One path serves both cases: `deleteProduct(6)` posts an empty object to product/6/delete,
  // while `deleteProduct(6, true)` posts what `disabled` makes of the fixed reason.
  deleteProduct: (id: Id, disable = false) =>
    cloud.post(path`product/${id}/delete`, disable ? disabled('Produto Desactivado') : {}),
  getProductStock: (id: Id) => cloud.get<ProductStocks>(path`product/${id}/stocks`),

  /** The photo is a picture of the shop's own; the other one is chosen from the shared album. */
  uploadPhotoImagePath: (id: Id, image: string) => cloud.post(path`product/${id}/upload_image`, { image }),
  clearPhotoImagePath: (id: Id) => cloud.post(path`product/${id}/clear_image`),
  // Sends a single value over the path of `updateProduct`, so this picture needs no upload;
  // `image` in `uploadPhotoImagePath` goes to a path of its own.
  uploadPosImagePath: (id: Id, imagePath: string) =>
    cloud.post(path`product/${id}/update`, { pos_image_path: imagePath }),
  // Clearing this picture is an update too, while the photo is cleared through the separate
  // clear_image action.
  clearPosImagePath: (id: Id) => cloud.post(path`product/${id}/update`, { pos_image_path: '' }),
  // An empty folder counts as none and gives a null `root`. The result is a listing, to be awaited
  // like any other reply.
  getPosImageBucketUrl: (folder?: string) =>
    cloud.get<ImageBucketListing>('products_pos_image_bucket', { root: folder || null }),

  getProductMessages: (id: Id) => cloud.get<{ results: LinkedOrderMessage[] }>(path`product/${id}/messages`),
  getAddProductMessage: (id: Id) => cloud.get<ServerForm>(path`product/${id}/message/new`),
  addProductMessage: (id: Id, values: Values) => cloud.post(path`product/${id}/message/new`, values),
  // The product comes first and the link second; since both are of type `Id`, the compiler accepts
  // them in the wrong order.
  deleteProductMessage: (id: Id, link: Id) => cloud.post(path`product/${id}/message/${link}/delete`),

  getProductMenuLevels: (product: Id) =>
    cloud.get<{ results: MenuLevelRow[] }>(path`product/${product}/levels`),
  getAddProductMenuLevel: (product: Id) => cloud.get<ServerForm>(path`product/${product}/level/new`),
  addProductMenuLevel: (product: Id, values: Values) =>
    cloud.post(path`product/${product}/level/new`, values),
  // Reads the form from the very path that `updateProductMenuLevel` posts to, so a change to one
  // path has to be made in both.
  getUpdateProductMenuLevel: (product: Id, level: Id) =>
    cloud.get<ServerForm>(path`product/${product}/level/${level}/update`),
  updateProductMenuLevel: (product: Id, level: Id, values: Values) =>
    cloud.post(path`product/${product}/level/${level}/update`, values),
  deleteProductMenuLevel: (product: Id, level: Id) =>
    cloud.post(path`product/${product}/level/${level}/delete`),

  // Rows come inside `results`, as they do for levels and messages, and not as a bare array.
  getProductMenuItems: (product: Id, level: Id) =>
    cloud.get<{ results: MenuItemRow[] }>(path`product/${product}/level/${level}/items`),
  getAddProductMenuItem: (product: Id, level: Id) =>
    cloud.get<ServerForm>(path`product/${product}/level/${level}/item/new`),
  addProductMenuItem: (product: Id, level: Id, values: Values) =>
    cloud.post(path`product/${product}/level/${level}/item/new`, values),
  getUpdateProductMenuItem: (product: Id, level: Id, item: Id) =>
    cloud.get<ServerForm>(path`product/${product}/level/${level}/item/${item}/update`),
  updateProductMenuItem: (product: Id, level: Id, item: Id, values: Values) =>
    cloud.post(path`product/${product}/level/${level}/item/${item}/update`, values),
  // The ids run from product to level to item: `deleteProductMenuItem(4, 2, 9)` posts to
  // product/4/level/2/item/9/delete.
  deleteProductMenuItem: (product: Id, level: Id, item: Id) =>
    cloud.post(path`product/${product}/level/${level}/item/${item}/delete`),
});

/**
 * Gives both list calls the same two keys, with null where a value is missing, empty or zero:
 * `productFilter(3, '')` gives `{ price_line: 3, search: null }`.
 */
const productFilter = (priceLine?: Id, search?: string) => ({
  price_line: priceLine || null,
  search: search || null,
});
