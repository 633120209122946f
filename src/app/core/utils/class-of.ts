/** A class whose objects have all that `list` gives. Services are made of tables of operations with it. */
export const classOf = <Operations extends object>(list: () => Operations) =>
  class {
    constructor() {
      Object.assign(this, list());
    }
  } as unknown as new () => Operations;
