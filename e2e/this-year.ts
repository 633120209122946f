/** Documents of the demo companies carry it in their numbers. */
export const thisYear = (): number => new Date().getFullYear();
