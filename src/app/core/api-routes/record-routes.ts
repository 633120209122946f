import { CloudRequests, Id, path, QueryValues, ServerForm, Values } from './cloud-requests';

type RecordRoutes<Name extends string> = {
  [K in `getAdd${Name}`]: (prefill?: QueryValues) => Promise<ServerForm>;
} & {
  [K in `add${Name}`]: (values: Values) => Promise<any>;
} & {
  [K in `getUpdate${Name}`]: (id: Id, query?: QueryValues) => Promise<ServerForm>;
} & {
  [K in `update${Name}`]: (id: Id, values: Values) => Promise<any>;
} & {
  [K in `delete${Name}`]: (id: Id) => Promise<any>;
};

/**
 * The five operations of a record that is edited through a form of the cloud service:
 * `recordRoutes(cloud, 'Family', 'family')` gives getAddFamily, addFamily, getUpdateFamily,
 * updateFamily and deleteFamily.
 */
export function recordRoutes<Name extends string>(
  cloud: CloudRequests,
  name: Name,
  resource: string,
): RecordRoutes<Name> {
  const one = (id: Id, action: string) => `${resource}/${path`${id}`}/${action}`;
  return {
    [`getAdd${name}`]: (prefill?: QueryValues) => cloud.get(`${resource}/new`, prefill),
    [`add${name}`]: (values: Values) => cloud.post(`${resource}/new`, values),
    [`getUpdate${name}`]: (id: Id, query?: QueryValues) => cloud.get(one(id, 'update'), query),
    [`update${name}`]: (id: Id, values: Values) => cloud.post(one(id, 'update'), values),
    [`delete${name}`]: (id: Id) => cloud.post(one(id, 'delete')),
  } as RecordRoutes<Name>;
}

type MessageRoutes<Owner extends string> = {
  [K in `get${Owner}Messages`]: (id: Id) => Promise<{ results: any[] }>;
} & {
  [K in `getAdd${Owner}Message`]: (id: Id) => Promise<ServerForm>;
} & {
  [K in `add${Owner}Message`]: (id: Id, values: Values) => Promise<any>;
} & {
  [K in `delete${Owner}Message`]: (id: Id, messageId: Id) => Promise<any>;
};

/**
 * The kitchen messages linked to an owner: `messageRoutes(cloud, 'Family', 'family')` gives
 * getFamilyMessages, getAddFamilyMessage, addFamilyMessage and deleteFamilyMessage.
 */
export function messageRoutes<Owner extends string>(
  cloud: CloudRequests,
  owner: Owner,
  resource: string,
): MessageRoutes<Owner> {
  const of = (id: Id) => `${resource}/${path`${id}`}`;
  return {
    [`get${owner}Messages`]: (id: Id) => cloud.get(`${of(id)}/messages`),
    [`getAdd${owner}Message`]: (id: Id) => cloud.get(`${of(id)}/message/new`),
    [`add${owner}Message`]: (id: Id, values: Values) => cloud.post(`${of(id)}/message/new`, values),
    [`delete${owner}Message`]: (id: Id, messageId: Id) =>
      cloud.post(`${of(id)}/message/${path`${messageId}`}/delete`),
  } as MessageRoutes<Owner>;
}

/** A record with a history can't go: the same path takes it out of use instead. */
export const disabled = (reason: string) => ({ is_disabled: true, disabled_reason: reason });
