/** The shelf and the counter of the demo café. Prices are in euro, VAT included, for the first price line. */

type VatCode = 'NOR' | 'INT' | 'RED' | 'ISE';

interface FamilySeed {
  /**
   * Products point here through their family field. Both sides are plain strings, so a mistyped
   * code still compiles.
   */
  code: string;
  description: string;
  /**
   * A named tone, not a CSS colour value. Each of the eight families has a different one.
   */
  colour: string;
  /** Order section that prepares the family's products. */
  section: 'bar' | 'cozinha' | 'copa';
  /**
   * A separate set of codes from the family codes, although BEB occurs in both: the families CAF
   * and BEB both belong to group BEB.
   */
  group: string;
  /**
   * The family's usual rate. Products state their own vat only where it differs, as the waters do
   * with INT inside the NOR family BEB.
   */
  vat: VatCode;
  /**
   * Products repeat these texts letter for letter, accents included, so a renamed entry has to be
   * changed in PRODUCTS as well. The list is empty for families without a second level.
   */
  subFamilies: string[];
}

/**
 * The kitchen section, cozinha, has the single family REF; the bar has two families and copa the
 * other five.
 */
export const FAMILIES: FamilySeed[] = [
  {
    code: 'CAF',
    description: 'Cafetaria',
    colour: 'primary',
    section: 'bar',
    group: 'BEB',
    vat: 'INT',
    subFamilies: ['Cafés', 'Chás e Infusões'],
  },
  {
    code: 'BEB',
    description: 'Bebidas',
    colour: 'info',
    section: 'bar',
    group: 'BEB',
    vat: 'NOR',
    subFamilies: ['Águas', 'Refrigerantes e Sumos', 'Cervejas e Vinhos'],
  },
  {
    code: 'PAS',
    description: 'Pastelaria',
    colour: 'warning',
    section: 'copa',
    group: 'SOB',
    vat: 'INT',
    subFamilies: ['Pastéis', 'Bolos à Fatia'],
  },
  {
    code: 'PAD',
    description: 'Padaria',
    colour: 'secondary',
    section: 'copa',
    group: 'ENT',
    vat: 'RED',
    subFamilies: [],
  },
  {
    code: 'SAN',
    description: 'Sandes e Salgados',
    colour: 'success',
    section: 'copa',
    group: 'ENT',
    vat: 'INT',
    subFamilies: ['Sandes e Tostas', 'Salgados'],
  },
  {
    code: 'REF',
    description: 'Refeições',
    colour: 'danger',
    section: 'cozinha',
    group: 'PRA',
    vat: 'INT',
    subFamilies: ['Sopas', 'Pratos do Dia', 'Menus'],
  },
  {
    code: 'GEL',
    description: 'Gelados',
    colour: 'dark',
    section: 'copa',
    group: 'SOB',
    vat: 'NOR',
    subFamilies: [],
  },
  {
    code: 'MER',
    description: 'Mercearia Fina',
    colour: 'medium',
    section: 'copa',
    group: 'SOB',
    vat: 'RED',
    subFamilies: ['Queijos e Enchidos', 'Conservas', 'Café e Chá para Levar'],
  },
];

export interface ProductSeed {
  /**
   * Unique within PRODUCTS and at most six characters long. Menus, message options and the product
   * field of a message refer to products by this code, so renaming one means searching for it in
   * all three.
   */
  code: string;
  name: string;
  family: string;
  /**
   * Left undefined for families without subfamilies, but also for some products of families that
   * have them, such as SELO in MER. Code that groups by subfamily must allow for both.
   */
  subFamily?: string;
  /**
   * For weighed products this is the price of a kilogram, as their names show: a quarter of a kilo
   * of QSERRA at 24.9 comes to 6.225 before rounding.
   */
  price: number;
  /**
   * A key of SHAPES in the pictures module. A name that isn't there makes picture() return
   * undefined.
   */
  picture: string;
  vat?: VatCode;
  /** Twelve digits; the check digit is worked out. */
  barcode?: string;
  weighed?: boolean;
  /**
   * Not necessarily a whole number: weighed products count kilograms, such as 6.5 for QSERRA.
   * Leaving it out is different from zero and is usual for things prepared to order, such as
   * coffees and plates.
   */
  stock?: number;
  /**
   * Only the codes of the lots; the stock figure isn't divided among them.
   */
  lots?: string[];
  /**
   * The courses of a set menu, in order. Each item names another product and the amount it adds to
   * the menu's own price, with 0 for no surcharge. MENUAL costs 11.9; with CVERDE (0.5), BACBR (1)
   * and VTINTO (1.5) it comes to 14.9. Prato and Bebida carry no optional flag, while Entrada and
   * Café do.
   */
  menu?: { description: string; optional?: boolean; items: [code: string, extra: number][] }[];
  /**
   * Codes from MESSAGES, not from PRODUCTS. The two sets overlap: ARROZ is a rice cake as a
   * product but the choice of side dish as a message, so never look up one in the other's list.
   */
  messages?: string[];
  hidden?: boolean;
  /**
   * Independent of stock: CHAVAN is marked obsolete and still has 3 pieces.
   */
  obsolete?: boolean;
}

/**
 * Keeps the table below compact by taking the common fields by position and the rare ones in a
 * trailing object. That object is spread last, so a field repeated in it would replace the
 * positional value. A product without a subfamily must pass undefined explicitly, or its price
 * would land in the wrong place.
 */
const product = (
  code: string,
  name: string,
  family: string,
  subFamily: string | undefined,
  price: number,
  picture: string,
  more: Partial<ProductSeed> = {},
): ProductSeed => ({
  code,
  name,
  family,
  subFamily,
  price,
  picture,
  ...more,
});

/**
 * Grouped by family for reading, but each entry carries its own family code, so its position
 * doesn't decide where it belongs.
 */
export const PRODUCTS: ProductSeed[] = [
  product('CAFE', 'Café', 'CAF', 'Cafés', 0.9, 'cup', { messages: ['CHEIO', 'PINGO'] }),
  product('DESCAF', 'Descafeinado', 'CAF', 'Cafés', 1, 'cup'),
  product('CDUPLO', 'Café Duplo', 'CAF', 'Cafés', 1.6, 'cup'),
  product('MLEITE', 'Meia de Leite', 'CAF', 'Cafés', 1.4, 'cup', { messages: ['LEITE'] }),
  product('GALAO', 'Galão', 'CAF', 'Cafés', 1.5, 'glass', { messages: ['LEITE'] }),
  product('CAPPU', 'Cappuccino com Canela', 'CAF', 'Cafés', 2.2, 'cup'),
  product('CHOCQ', 'Chocolate Quente', 'CAF', 'Cafés', 2.4, 'cup'),
  product('CHAP', 'Chá Preto', 'CAF', 'Chás e Infusões', 1.3, 'teapot'),
  product('CHACID', 'Carioca de Limão', 'CAF', 'Chás e Infusões', 0.9, 'teapot'),
  product('INFCAM', 'Infusão de Camomila', 'CAF', 'Chás e Infusões', 1.3, 'teapot'),

  product('AGUA33', 'Água Lisa 33 cl', 'BEB', 'Águas', 1.1, 'bottle', {
    vat: 'INT',
    barcode: '560001000001',
    stock: 240,
  }),
  product('AGUA15', 'Água Lisa 1,5 l', 'BEB', 'Águas', 1.8, 'bottle', {
    vat: 'INT',
    barcode: '560001000002',
    stock: 96,
  }),
  product('AGUAG', 'Água com Gás 25 cl', 'BEB', 'Águas', 1.3, 'bottle', {
    vat: 'INT',
    barcode: '560001000003',
    stock: 120,
  }),
  product('COLA', 'Refrigerante de Cola 33 cl', 'BEB', 'Refrigerantes e Sumos', 1.8, 'can', {
    barcode: '560001000004',
    stock: 144,
    messages: ['GELO'],
  }),
  product('LARANJ', 'Laranjada 33 cl', 'BEB', 'Refrigerantes e Sumos', 1.8, 'can', {
    barcode: '560001000005',
    stock: 96,
    messages: ['GELO'],
  }),
  product('ICETEA', 'Chá Gelado de Pêssego', 'BEB', 'Refrigerantes e Sumos', 1.9, 'can', {
    barcode: '560001000006',
    stock: 72,
  }),
  product('SUMOLR', 'Sumo de Laranja Natural', 'BEB', 'Refrigerantes e Sumos', 3.2, 'glass', {
    vat: 'INT',
    messages: ['GELO'],
  }),
  product('IMPER', 'Imperial 20 cl', 'BEB', 'Cervejas e Vinhos', 1.5, 'beer'),
  product('CANEC', 'Caneca 50 cl', 'BEB', 'Cervejas e Vinhos', 3, 'beer'),
  product('VTINTO', 'Copo de Vinho Tinto do Douro', 'BEB', 'Cervejas e Vinhos', 3.5, 'wine'),
  product('VBRANC', 'Copo de Vinho Branco', 'BEB', 'Cervejas e Vinhos', 3.2, 'wine'),

  product('PNATA', 'Pastel de Nata', 'PAS', 'Pastéis', 1.3, 'tart', { stock: 80 }),
  product('QUEIJ', 'Queijada da Casa', 'PAS', 'Pastéis', 1.5, 'tart', { stock: 30 }),
  product('BOLAB', 'Bola de Berlim com Creme', 'PAS', 'Pastéis', 1.6, 'donut', { stock: 24 }),
  product('CROIS', 'Croissant Simples', 'PAS', 'Pastéis', 1.3, 'croissant', { stock: 40 }),
  product('CROIFQ', 'Croissant Misto', 'PAS', 'Pastéis', 2.4, 'croissant'),
  product('ARROZ', 'Bolo de Arroz', 'PAS', 'Pastéis', 1.3, 'muffin', { stock: 30 }),
  product('BCHOC', 'Fatia de Bolo de Chocolate', 'PAS', 'Bolos à Fatia', 2.8, 'cake'),
  product(
    'BCENO',
    'Fatia de Bolo de Cenoura com Cobertura de Chocolate',
    'PAS',
    'Bolos à Fatia',
    2.6,
    'cake',
  ),
  product('CHEES', 'Cheesecake de Frutos Vermelhos', 'PAS', 'Bolos à Fatia', 3.4, 'cake'),

  product('PAPOS', 'Papo-Seco', 'PAD', undefined, 0.2, 'bread', { stock: 200 }),
  product('PAOALE', 'Pão Alentejano', 'PAD', undefined, 2.1, 'bread', { stock: 18 }),
  product('BROA', 'Broa de Milho', 'PAD', undefined, 2.4, 'bread', { stock: 12 }),
  product('PAOKG', 'Pão de Centeio (kg)', 'PAD', undefined, 3.6, 'bread', { weighed: true, stock: 15 }),

  product('TMISTA', 'Tosta Mista', 'SAN', 'Sandes e Tostas', 3.2, 'sandwich', { messages: ['MANT'] }),
  product('SQUEI', 'Sandes de Queijo', 'SAN', 'Sandes e Tostas', 2.2, 'sandwich', { messages: ['MANT'] }),
  product('SPRES', 'Sandes de Presunto e Queijo da Serra', 'SAN', 'Sandes e Tostas', 4.5, 'sandwich'),
  product('BIFANA', 'Bifana no Pão', 'SAN', 'Sandes e Tostas', 3.5, 'sandwich', { messages: ['MOLHO'] }),
  product('RISSOL', 'Rissol de Camarão', 'SAN', 'Salgados', 1.4, 'pasty', { stock: 60 }),
  product('CROQ', 'Croquete de Carne', 'SAN', 'Salgados', 1.4, 'pasty', { stock: 60 }),
  product('PBACAL', 'Pastel de Bacalhau', 'SAN', 'Salgados', 1.5, 'pasty', { stock: 60 }),

  product('SOPA', 'Sopa do Dia', 'REF', 'Sopas', 2.2, 'soup'),
  product('CVERDE', 'Caldo Verde', 'REF', 'Sopas', 2.5, 'soup', { messages: ['CHOUR'] }),
  product('BITOQ', 'Bitoque com Ovo a Cavalo', 'REF', 'Pratos do Dia', 9.5, 'plate', {
    messages: ['PONTO', 'ARROZ', 'MOLHO'],
  }),
  product('BACBR', 'Bacalhau à Brás', 'REF', 'Pratos do Dia', 10.5, 'plate', { messages: ['AZEIT'] }),
  product('SALADA', 'Salada de Frango Grelhado', 'REF', 'Pratos do Dia', 8.5, 'plate'),
  product('PCRIAN', 'Prato de Criança', 'REF', 'Pratos do Dia', 6, 'plate'),
  product('MENUAL', 'Menu de Almoço', 'REF', 'Menus', 11.9, 'menu', {
    menu: [
      {
        description: 'Entrada',
        optional: true,
        items: [
          ['SOPA', 0],
          ['CVERDE', 0.5],
        ],
      },
      {
        description: 'Prato',
        items: [
          ['BITOQ', 0],
          ['BACBR', 1],
          ['SALADA', 0],
        ],
      },
      {
        description: 'Bebida',
        items: [
          ['AGUA33', 0],
          ['COLA', 0],
          ['VTINTO', 1.5],
        ],
      },
      {
        description: 'Café',
        optional: true,
        items: [
          ['CAFE', 0],
          ['DESCAF', 0],
        ],
      },
    ],
  }),

  product('GEL1', 'Gelado 1 Bola', 'GEL', undefined, 2.5, 'icecream', { messages: ['SABOR'] }),
  product('GEL2', 'Gelado 2 Bolas', 'GEL', undefined, 4, 'icecream', { messages: ['SABOR'] }),
  product('GRANIZ', 'Granizado de Limão', 'GEL', undefined, 2.8, 'glass'),

  product('QSERRA', 'Queijo da Serra (kg)', 'MER', 'Queijos e Enchidos', 24.9, 'cheese', {
    weighed: true,
    stock: 6.5,
    lots: ['QS-2401', 'QS-2402'],
  }),
  product('CHOURI', 'Chouriço de Barrancos (kg)', 'MER', 'Queijos e Enchidos', 16.5, 'cheese', {
    weighed: true,
    stock: 9.2,
    vat: 'NOR',
  }),
  product('SARDIN', 'Sardinhas em Azeite', 'MER', 'Conservas', 3.9, 'tin', {
    barcode: '560001000020',
    stock: 60,
  }),
  product('ATUM', 'Filetes de Atum dos Açores', 'MER', 'Conservas', 4.6, 'tin', {
    barcode: '560001000021',
    stock: 48,
  }),
  product('MEL', 'Mel de Rosmaninho 500 g', 'MER', 'Conservas', 7.8, 'jar', {
    barcode: '560001000022',
    stock: 20,
  }),
  product('LOTECA', 'Café em Grão, Lote da Casa 250 g', 'MER', 'Café e Chá para Levar', 5.9, 'bag', {
    barcode: '560001000023',
    stock: 35,
    vat: 'NOR',
  }),
  product('CHAACO', 'Chá Verde dos Açores 100 g', 'MER', 'Café e Chá para Levar', 4.4, 'bag', {
    barcode: '560001000024',
    stock: 25,
    vat: 'NOR',
  }),
  product('SELO', 'Selo Postal Nacional', 'MER', undefined, 0.65, 'stamp', { vat: 'ISE', stock: 300 }),
  product('POSTAL', 'Postal Ilustrado', 'MER', undefined, 1, 'stamp', {
    vat: 'NOR',
    barcode: '560001000025',
    stock: 150,
  }),
  product('CHAVAN', 'Chávena da Casa (fora de colecção)', 'MER', undefined, 6.5, 'cup', {
    vat: 'NOR',
    barcode: '560001000026',
    stock: 3,
    obsolete: true,
  }),

  // Sold only inside kitchen messages.
  product('XLEITE', 'Extra: Bebida de Aveia', 'CAF', undefined, 0.3, 'glass', { hidden: true }),
  product('XOVO', 'Extra: Ovo', 'REF', undefined, 0.8, 'plate', { hidden: true }),
];

interface MessageSeed {
  code: string;
  description: string;
  /**
   * A plain string is a choice without a product, while a pair ties the choice to a product code.
   * For LEITE, three kinds of milk are plain and Bebida de Aveia points to XLEITE, priced at 0.3.
   * Test with Array.isArray before reading the text, since indexing a plain string gives a single
   * letter.
   */
  options?: (string | [text: string, productCode: string])[];
  /**
   * Ties the whole message to a product, where a pair in options ties just one choice. The message
   * XOVO points to the product of the same code, priced at 0.8.
   */
  product?: string;
  /**
   * Set for PONTO and SABOR, both of which offer options to pick from.
   */
  mandatory?: boolean;
  popup?: boolean;
}

/**
 * Messages without options, such as MANT, are single notes; those with options pose a choice.
 */
export const MESSAGES: MessageSeed[] = [
  { code: 'CHEIO', description: 'Cheio' },
  { code: 'PINGO', description: 'Pingado' },
  {
    code: 'LEITE',
    description: 'Que leite?',
    options: ['Meio-Gordo', 'Magro', 'Sem Lactose', ['Bebida de Aveia', 'XLEITE']],
  },
  { code: 'GELO', description: 'Gelo', options: ['Com Gelo', 'Sem Gelo', 'Com Gelo e Limão'], popup: true },
  { code: 'MANT', description: 'Sem Manteiga' },
  { code: 'MOLHO', description: 'Molho à Parte' },
  {
    code: 'PONTO',
    description: 'Ponto da Carne',
    options: ['Mal Passado', 'Médio', 'Bem Passado'],
    mandatory: true,
  },
  { code: 'ARROZ', description: 'Acompanhamento', options: ['Batata Frita', 'Arroz', 'Salada'] },
  { code: 'AZEIT', description: 'Sem Azeitonas' },
  { code: 'CHOUR', description: 'Sem Chouriço' },
  {
    code: 'SABOR',
    description: 'Sabores',
    options: ['Nata', 'Morango', 'Chocolate', 'Limão', 'Pistáchio'],
    mandatory: true,
  },
  { code: 'XOVO', description: 'Extra Ovo', product: 'XOVO' },
];
