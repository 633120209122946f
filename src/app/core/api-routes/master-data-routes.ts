/*
 * Merges generated and hand-written requests into one object. `recordRoutes` and `messageRoutes`
 * supply the form and message calls for a name and a path, and the entries written after a spread
 * add to them or replace one of the same name. The order inside the literal therefore matters,
 * because a later key wins. All requests go through the `cloud` passed in, and nothing is
 * remembered between calls.
 */
import { CloudRequests, Id, path, QueryValues, ServerForm, Values } from './cloud-requests';
import { disabled, messageRoutes, recordRoutes } from './record-routes';

/** Customers, salesmen, families and products. */
export const masterDataRoutes = (cloud: CloudRequests) => ({
  ...recordRoutes(cloud, 'Customer', 'customer'),
  // Returns the address of the list instead of its rows. Zero and empty values become null:
  // `getCustomersUrl('ana', 20)` passes search 'ana', limit 20 and offset null.
  getCustomersUrl: (search = '', limit = 0, offset = 0) =>
    cloud.url('customers', {
      search: search || null,
      limit: limit || null,
      offset: offset || null,
    }),
  /** An empty `nif` in the reply means that the number is not valid. */
  getNIFData: (fiscalNumber: string) =>
    cloud.get<{ nif_info: NifInfo }>('get-nif-data', { fiscal_number: fiscalNumber }),
  getLastCustomersId: () => cloud.get<{ id: number }>('get-last-customer'),
  getCountries: () => cloud.get<any[]>('countries'),

  ...recordRoutes(cloud, 'Salesman', 'salesman'),
  getSalesmen: () =>
    cloud.get<{ results: { id: number; salesman_name: string; is_staff: boolean }[] }>('salesmen'),
  // The pin has a path of its own and is posted alone, apart from the values that the generated
  // `updateSalesman` sends.
  updateSalesmanPosPin: (id: Id, pin: string) =>
    cloud.post(path`salesman/${id}/update_pos_pin`, { pos_pin: pin }),
  // Replaces the `deleteSalesman` that the spread above brings in, so it has to stay below that
  // spread. `deleteSalesman(5, true, 'left')` posts `{ is_disabled: true, disabled_reason: 'left'
  // }` to salesman/5/delete; without `disable` the body is an empty object and `reason` is
  // ignored.
  deleteSalesman: (id: Id, disable = false, reason = '') =>
    cloud.post(path`salesman/${id}/delete`, disable ? disabled(reason) : {}),

  ...recordRoutes(cloud, 'Family', 'family'),
  ...messageRoutes(cloud, 'Family', 'family'),
  getFamilies: (search?: string, includeAll?: boolean) =>
    cloud.get<{ families: any[] }>('families', { search: search || null, include_all: includeAll }),
  addFamilyProduct: (id: Id, product: Id) => cloud.post(path`family/${id}/add_product`, { product }),

  ...recordRoutes(cloud, 'SubFamily', 'sub_family'),
  ...messageRoutes(cloud, 'SubFamily', 'sub_family'),
  addSubFamilyProduct: (id: Id, product: Id) => cloud.post(path`sub_family/${id}/add_product`, { product }),
  removeSubFamilyProduct: (id: Id, product: Id) =>
    cloud.post(path`sub_family/${id}/remove_product`, { product }),

  ...recordRoutes(cloud, 'Product', 'product'),
  ...messageRoutes(cloud, 'Product', 'product'),
  // Shares `productFilter` with `getProducts`, so the address and the direct request select by the
  // same two values.
  getProductsUrl: (priceLine?: Id, search?: string) =>
    cloud.url('products', productFilter(priceLine, search)),
  // `getProducts(2)` asks with price_line 2, search null and limit 100. No offset is sent, so a
  // caller can't ask for a next page this way.
  getProducts: (priceLine?: Id, search?: string) =>
    cloud.get<{ results: { id: number }[] }>('products', { ...productFilter(priceLine, search), limit: 100 }),
  getProduct: (id: Id) => cloud.get(path`product/${id}`),
  getProductLibraryUrl: (id: Id) => cloud.get(path`product_library/${id}`),
  getProductInfo: (values: QueryValues) => cloud.get('product/info', values),
  // Overrides the generated `deleteProduct` and must come after it. Unlike with salesmen, the
  // reason is a fixed text, so the caller only chooses whether to disable.
  deleteProduct: (id: Id, disable = false) =>
    cloud.post(path`product/${id}/delete`, disable ? disabled('Produto Desactivado') : {}),
  getProductStock: (id: Id) => cloud.get(path`product/${id}/stocks`),

  /** The photo is a picture of the shop's own; the other one is chosen from the shared album. */
  uploadPhotoImagePath: (id: Id, image: string) => cloud.post(path`product/${id}/upload_image`, { image }),
  clearPhotoImagePath: (id: Id) => cloud.post(path`product/${id}/clear_image`),
  // Posts to the path that `updateProduct` uses, with `pos_image_path` as the only value in the
  // body.
  uploadPosImagePath: (id: Id, imagePath: string) =>
    cloud.post(path`product/${id}/update`, { pos_image_path: imagePath }),
  clearPosImagePath: (id: Id) => cloud.post(path`product/${id}/update`, { pos_image_path: '' }),
  // Resolves to the reply of a request, not to an address. Without a folder, `root` is null.
  getPosImageBucketUrl: (folder?: string) => cloud.get('products_pos_image_bucket', { root: folder || null }),

  getProductMenuLevels: (product: Id) => cloud.get<{ results: any[] }>(path`product/${product}/levels`),
  getAddProductMenuLevel: (product: Id) => cloud.get<ServerForm>(path`product/${product}/level/new`),
  addProductMenuLevel: (product: Id, values: Values) =>
    cloud.post(path`product/${product}/level/new`, values),
  // A level is addressed through its product, so both ids are needed even though only the level is
  // edited.
  getUpdateProductMenuLevel: (product: Id, level: Id) =>
    cloud.get<ServerForm>(path`product/${product}/level/${level}/update`),
  updateProductMenuLevel: (product: Id, level: Id, values: Values) =>
    cloud.post(path`product/${product}/level/${level}/update`, values),
  deleteProductMenuLevel: (product: Id, level: Id) =>
    cloud.post(path`product/${product}/level/${level}/delete`),

  getProductMenuItems: (product: Id, level: Id) =>
    cloud.get<{ results: any[] }>(path`product/${product}/level/${level}/items`),
  getAddProductMenuItem: (product: Id, level: Id) =>
    cloud.get<ServerForm>(path`product/${product}/level/${level}/item/new`),
  addProductMenuItem: (product: Id, level: Id, values: Values) =>
    cloud.post(path`product/${product}/level/${level}/item/new`, values),
  // Three ids of one type go from the outermost to the innermost: `getUpdateProductMenuItem(4, 2,
  // 9)` reads product/4/level/2/item/9/update. A swapped pair still compiles but names another
  // path.
  getUpdateProductMenuItem: (product: Id, level: Id, item: Id) =>
    cloud.get<ServerForm>(path`product/${product}/level/${level}/item/${item}/update`),
  updateProductMenuItem: (product: Id, level: Id, item: Id, values: Values) =>
    cloud.post(path`product/${product}/level/${level}/item/${item}/update`, values),
  deleteProductMenuItem: (product: Id, level: Id, item: Id) =>
    cloud.post(path`product/${product}/level/${level}/item/${item}/delete`),
});

/**
 * Describes the reply of `getNIFData` to the compiler only. Nothing is checked against it at run
 * time, so a field that the service leaves out simply reads as undefined.
 */
interface NifInfo {
  nif: string;
  has_results: boolean;
  name: string;
  street1: string;
  street2: string;
  zip_code: string;
  zip_locale: string;
  fiscal_number: string;
  fiscal_country: string;
}

/**
 * May stand below its users because they read it when a request is made, after the module has
 * loaded. `||` turns a missing, empty or zero value into null: `productFilter(undefined, 'tea')`
 * gives `{ price_line: null, search: 'tea' }`.
 */
const productFilter = (priceLine?: Id, search?: string) => ({
  price_line: priceLine || null,
  search: search || null,
});
