import type { Facts, Setting } from './settings/setting';
import { ROWS, RULES } from './settings/subjects.rules';

type Rows = typeof ROWS;
type Rules = typeof RULES;

/** One getter for each row that names one, and one for each rule. */
export type SettingsValues = {
  readonly [
    Key in keyof Rows as Rows[Key] extends Setting<unknown, infer Getter> ? Getter : never
  ]: Rows[Key]['initial'];
} & {
  readonly [
    Name in keyof Rules as Rules[Name] extends (facts: Facts) => unknown ? Name : never
  ]: Rules[Name] extends (facts: Facts) => infer Value ? Value : never;
};

class Reader {
  constructor(readonly facts: Facts) {}
}

function addGetter(name: string, read: (facts: Facts) => unknown): void {
  Object.defineProperty(Reader.prototype, name, {
    get(this: Reader) {
      return read(this.facts);
    },
  });
}

for (const [key, { getter }] of Object.entries(ROWS))
  if (getter) addGetter(getter, ({ record }) => record[key as keyof typeof ROWS]);
for (const [name, rule] of Object.entries(RULES)) if (rule) addGetter(name, rule);

/** Every setting. Each getter reads the user record of the moment, so a template that uses one follows each change. */
export const SettingsTable = Reader as unknown as new (facts: Facts) => SettingsValues;
