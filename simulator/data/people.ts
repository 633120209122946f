/*
 * Builds the demo staff, customers and taxpayer lookup as constants, all worked out once when the
 * module loads. Customers come from two sources: a short handwritten list, and 420 people derived
 * by arithmetic from their index, so every run yields the same records. CUSTOMERS joins the two,
 * while the companies in REGISTRY stay out of it. Apart from two numbers written out in full, tax
 * numbers go through withCheckDigit, so the seeds hold eight digits.
 */
import { withCheckDigit } from '../cloud/catalogue/tax-number.ts';

interface SalesmanSeed {
  code: string;
  name: string;
  pin: string;
  staff?: boolean;
  /** Names of the permission group; staff may do everything. */
  group: 'chefia' | 'empregado' | 'estagiario';
  seller?: boolean;
}

export const SALESMEN: SalesmanSeed[] = [
  { code: '1', name: 'Ana Ribeiro', pin: '1111', staff: true, group: 'chefia' },
  { code: '2', name: 'João Matos', pin: '2222', group: 'empregado' },
  { code: '3', name: 'Carla Nunes Figueiredo', pin: '3333', group: 'empregado' },
  { code: '4', name: 'Tiago Freitas', pin: '', group: 'estagiario' },
  { code: '5', name: 'Beatriz Conceição', pin: '5555', group: 'empregado' },
];

interface CustomerSeed {
  name: string;
  commercialName?: string;
  fiscalNumber: string;
  country?: string;
  street?: string;
  zip?: string;
  locale?: string;
  priceLine?: number;
  email?: string;
}

const NAMED: CustomerSeed[] = [
  { name: 'Consumidor Final', fiscalNumber: '999999990' },
  {
    name: 'Hotel Miradouro, Lda',
    commercialName: 'Hotel Miradouro',
    fiscalNumber: withCheckDigit('50112233'),
    street: 'Largo do Miradouro 14',
    zip: '1200-101',
    locale: 'Lisboa',
    priceLine: 3,
    email: 'compras@hotelmiradouro.test',
  },
  // A name that breaks a careless screen.
  {
    name: 'Silva & Filhos <Mercearia>, Lda',
    commercialName: 'Mercearia "A Silva"',
    fiscalNumber: withCheckDigit('50998877'),
    street: 'Rua da Saudade 7 r/c',
    zip: '1100-583',
    locale: 'Lisboa',
    priceLine: 3,
  },
  {
    name: 'Associação Recreativa e Cultural dos Amigos da Música Tradicional da Beira Interior',
    fiscalNumber: withCheckDigit('50345612'),
    street: 'Avenida Comendador José Maria de Almeida Vasconcelos 1120, Edifício Poente',
    zip: '6000-767',
    locale: 'Castelo Branco',
  },
  {
    name: 'Junta de Freguesia de Santa Luzia',
    fiscalNumber: withCheckDigit('50700111'),
    street: 'Praça do Município 1',
    zip: '8800-536',
    locale: 'Tavira',
  },
  {
    name: 'Panadería Sol y Sombra, S.L.',
    fiscalNumber: 'ESB12345674',
    country: 'ES',
    street: 'Calle Mayor 3',
    zip: '06001',
    locale: 'Badajoz',
  },
];

const FIRST = [
  'Adriana',
  'Álvaro',
  'António',
  'Beatriz',
  'Bruno',
  'Catarina',
  'Célia',
  'Diogo',
  'Duarte',
  'Elisa',
  'Érica',
  'Fábio',
  'Filipa',
  'Gonçalo',
  'Helena',
  'Inês',
  'Ivo',
  'Joana',
  'José',
  'Leonor',
  'Lúcia',
  'Luís',
  'Margarida',
  'Mário',
  'Matilde',
  'Nuno',
  'Olívia',
  'Paulo',
  'Raquel',
  'Rui',
  'Sara',
  'Sérgio',
  'Sofia',
  'Teresa',
  'Tomás',
  'Vasco',
  'Vera',
  'Zulmira',
];
/**
 * The steps of 5 and 7 used on this list share no factor with its 16 entries, so each walks
 * through all of them before repeating. Adding or removing a surname changes the generated names.
 */
const LAST = [
  'Abrantes',
  'Barros',
  'Cardoso',
  'Esteves',
  'Fonseca',
  'Garção',
  'Henriques',
  'Leitão',
  'Magalhães',
  'Neves',
  'Pacheco',
  'Queirós',
  'Rebelo',
  'Salgueiro',
  'Teixeira',
  'Valadares',
];
const STREETS = [
  'Rua das Flores',
  'Rua do Sol',
  'Travessa da Fonte',
  'Avenida da Liberdade',
  'Largo da Igreja',
  'Rua do Moinho Velho',
];
/**
 * STREETS also has six entries and is read with the same index % 6, so a street name stays with
 * one town: Rua do Sol goes with Porto each time.
 */
const PLACES: [zip: string, place: string][] = [
  ['1250-096', 'Lisboa'],
  ['4000-322', 'Porto'],
  ['3000-213', 'Coimbra'],
  ['8000-269', 'Faro'],
  ['7000-513', 'Évora'],
  ['9500-150', 'Ponta Delgada'],
];

/** Enough people to page, group and search through. */
const generated: CustomerSeed[] = Array.from({ length: 420 }, (_, index) => {
  const [zip, locale] = PLACES[index % PLACES.length]!;
  // The two surnames of a person never match: that would need 2 × index to leave 3 when divided by
  // 16. Index 1 takes entries 8 and 7. Full names do repeat after 304 people, the common cycle of
  // 38 first names and 16 surnames, so a name doesn't identify a customer.
  const last = LAST[(index * 7) % LAST.length]!;
  // The tax numbers differ because the sum stays within seven digits, from 1040031 at index 0 to
  // 8326022 at index 419. From index 516 it would have eight, and slice would drop the first.
  return {
    name: `${FIRST[index % FIRST.length]} ${LAST[(index * 5 + 3) % LAST.length]} ${last}`,
    fiscalNumber: withCheckDigit(
      `2${String(1_040_031 + index * 17_389)
        .padStart(7, '0')
        .slice(-7)}`,
    ),
    street: `${STREETS[index % STREETS.length]} ${(index % 90) + 1}`,
    zip,
    locale,
  };
});

/**
 * The final consumer sits at position 0 and the generated people start at position 6.
 */
export const CUSTOMERS: CustomerSeed[] = [...NAMED, ...generated];

/** Tax numbers that the taxpayer registry knows, for new customers. */
export const REGISTRY: Record<
  string,
  { name: string; street1: string; street2: string; zip_code: string; zip_locale: string }
> = {
  [withCheckDigit('50555511')]: {
    name: 'Papelaria Ponto Final, Lda',
    street1: 'Rua do Comércio 88',
    street2: '',
    zip_code: '1100-150',
    zip_locale: 'Lisboa',
  },
  [withCheckDigit('51234567')]: {
    name: 'Oficina Mãos de Ferro, Unipessoal Lda',
    street1: 'Estrada Nacional 10, Km 4',
    street2: 'Pavilhão B',
    zip_code: '2810-001',
    zip_locale: 'Almada',
  },
};
