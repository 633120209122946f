/*
 * Turns calls about families and sub-families into requests on the `cloud` handed to the factory,
 * and keeps no state of its own. Editing goes in pairs: a `getAdd…` or `getUpdate…` call reads the
 * `ServerForm` from a path, and the matching `add…` or `update…` call posts the values to that
 * same path. What `cloud` returns goes straight to the caller, so a failed request has to be
 * handled there.
 */
import type { Family, SubFamily } from '../records/family.model';
import type { LinkedOrderMessage } from '../records/order-message.model';
import type { ServerForm } from '../records/server-form.model';
import { CloudRequests, type Id, path, type QueryValues, type Values } from './cloud-requests';

/** Families and sub-families of products. */
export const familiesRoutes = (cloud: CloudRequests) => ({
  // An empty search is sent as null, just like one left out, while `includeAll` goes through as
  // given. `families` is optional in the reply, so the caller must cope without a list.
  getFamilies: (search?: string, includeAll?: boolean) =>
    cloud.get<{ families?: Family[] }>('families', { search: search || null, include_all: includeAll }),
  getAddFamily: (prefill?: QueryValues) => cloud.get<ServerForm>('family/new', prefill),
  addFamily: (values: Values) => cloud.post<Family>('family/new', values),
  getUpdateFamily: (id: Id) => cloud.get<ServerForm>(path`family/${id}/update`),
  updateFamily: (id: Id, values: Values) => cloud.post<Family>(path`family/${id}/update`, values),
  deleteFamily: (id: Id) => cloud.post(path`family/${id}/delete`),
  // The family goes in the path and the product in the body: `addFamilyProduct(3, 8)` posts `{
  // product: 8 }` to family/3/add_product.
  addFamilyProduct: (id: Id, product: Id) => cloud.post(path`family/${id}/add_product`, { product }),
  getFamilyMessages: (id: Id) => cloud.get<{ results: LinkedOrderMessage[] }>(path`family/${id}/messages`),
  getAddFamilyMessage: (id: Id) => cloud.get<ServerForm>(path`family/${id}/message/new`),
  addFamilyMessage: (id: Id, values: Values) => cloud.post(path`family/${id}/message/new`, values),
  // Both ids have the same type, so the compiler won't notice a swap: the family comes first, then
  // the link, as in family/3/message/12/delete.
  deleteFamilyMessage: (id: Id, link: Id) => cloud.post(path`family/${id}/message/${link}/delete`),

  getAddSubFamily: (prefill?: QueryValues) => cloud.get<ServerForm>('sub_family/new', prefill),
  addSubFamily: (values: Values) => cloud.post<SubFamily>('sub_family/new', values),
  getUpdateSubFamily: (id: Id) => cloud.get<ServerForm>(path`sub_family/${id}/update`),
  updateSubFamily: (id: Id, values: Values) => cloud.post<SubFamily>(path`sub_family/${id}/update`, values),
  deleteSubFamily: (id: Id) => cloud.post(path`sub_family/${id}/delete`),
  addSubFamilyProduct: (id: Id, product: Id) => cloud.post(path`sub_family/${id}/add_product`, { product }),
  // Takes the same body as `addSubFamilyProduct`; the action in the path alone tells removing from
  // adding.
  removeSubFamilyProduct: (id: Id, product: Id) =>
    cloud.post(path`sub_family/${id}/remove_product`, { product }),
  getSubFamilyMessages: (id: Id) =>
    cloud.get<{ results: LinkedOrderMessage[] }>(path`sub_family/${id}/messages`),
  getAddSubFamilyMessage: (id: Id) => cloud.get<ServerForm>(path`sub_family/${id}/message/new`),
  addSubFamilyMessage: (id: Id, values: Values) => cloud.post(path`sub_family/${id}/message/new`, values),
  deleteSubFamilyMessage: (id: Id, link: Id) => cloud.post(path`sub_family/${id}/message/${link}/delete`),
});
