import type { Facts } from './settings/setting';
import { ROWS, RULES } from './settings/subjects.rules';

type Rows = typeof ROWS;
type Rules = typeof RULES;

/** One getter for each row, and one for each rule. */
export type SettingsValues = {
  readonly [Name in keyof Rows]: Rows[Name]['initial'];
} & {
  readonly [
    Name in keyof Rules as Rules[Name] extends (facts: Facts) => unknown ? Name : never
  ]: Rules[Name] extends (facts: Facts) => infer Value ? Value : never;
};

interface Reader {
  facts: Facts;
}

const getter = (read: (facts: Facts) => unknown): PropertyDescriptor => ({
  get(this: Reader) {
    return read(this.facts);
  },
});

const getters: PropertyDescriptorMap = {};
for (const [name, { key }] of Object.entries(ROWS)) getters[name] = getter(({ record }) => record[key]);
for (const [name, rule] of Object.entries(RULES)) if (rule) getters[name] = getter(rule);

function Table(this: Reader, facts: Facts): void {
  this.facts = facts;
}
// Made with all its getters at once: hundreds of them added to a class one by one cost 10 ms of each start.
Table.prototype = Object.create(Object.prototype, getters);

/** Every setting. Each getter reads the user record of the moment, so a template that uses one follows each change. */
export const SettingsTable = Table as unknown as new (facts: Facts) => SettingsValues & Readonly<Reader>;
