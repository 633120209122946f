import { PosBillingSystem, PosLayoutMode } from '../../src/app/core/enums/session.ts';
import type { Company } from '../cloud/company.ts';
import { withCheckDigit } from '../cloud/catalogue/tax-number.ts';
import { idBy } from './catalogue.ts';
import { createCompany } from './companies.ts';

const SIZES = ['S', 'M', 'L'];
const COLOURS = ['Azul', 'Branco'];
const VARIANTS = SIZES.flatMap((_size, size) =>
  COLOURS.map((_color, color) => ({
    value: `${_size}-${_color}`,
    ...{ size: size + 1, _size, color: color + 1, _color },
    stock: 4 + size,
  })),
);

/** A workshop that charges no tax, and sells its shirts in sizes and colours. */
function workshop(year: number): Company {
  const company = createCompany(
    {
      id: 4,
      code: 'RIA',
      identity: {
        company_name: 'Ateliê da Ria',
        fiscal_number: withCheckDigit('51899011'),
        street1: 'Cais dos Moliceiros 4',
        zip_code: '3800-200',
        zip_locale: 'Aveiro',
        city: 'Aveiro',
      },
      config: { is_vat_exempt: true },
      locations: [
        {
          name: 'Loja',
          tills: [
            {
              code: 'A1',
              terminal: 'Loja',
              description: 'Caixa da Loja',
              settings: { mobile_favourites: ['TSHIRT', 'CAMISO', 'POSTAL', 'CHAVAN'] },
            },
          ],
        },
      ],
    },
    year,
  );
  const { products, taxes } = company.tables;
  const postcard = products.find(({ code }) => code === 'POSTAL')!;
  for (const [code, description, price] of [
    ['TSHIRT', 'T-Shirt Moliceiro', 15],
    ['CAMISO', 'Camisola de Lã', 48],
  ] as const)
    products.push({
      ...structuredClone(postcard),
      id: products.length + 1,
      code,
      description,
      short_description: description,
      prices: postcard.prices.map(() => price),
      bar_code: '',
      photo_image_path: '',
      pos_sequence_number: 0,
      variants: VARIANTS,
    });
  const exempt = idBy(taxes, 'ISE')!;
  products.forEach((product) => (product.vat_tax = exempt));
  return company;
}

const ESCUDOS_PER_EURO = 110;

/** A restaurant with a currency that has no decimals, and a zone for dishes that are fetched. */
function takeAway(year: number): Company {
  const company = createCompany(
    {
      id: 5,
      code: 'MORABEZA',
      identity: {
        company_name: 'Churrasqueira Morabeza',
        fiscal_number: withCheckDigit('51900122'),
        street1: 'Rua de Lisboa 12',
        zip_code: '2110',
        zip_locale: 'Mindelo',
        city: 'Mindelo',
      },
      config: {
        pos_billing_system: PosBillingSystem.tables,
        currency__symbol: '$',
        currency__num_decimals: 0,
        currency__num_decimals_stk: 0,
      },
      locations: [
        {
          name: 'Churrasqueira',
          tills: [
            {
              code: 'M1',
              terminal: 'Balcão',
              description: 'Caixa do Balcão',
              settings: { pos_layout_mode: PosLayoutMode.restaurant, pos_default_sale: 0 },
            },
          ],
        },
      ],
    },
    year,
  );
  const { products, zones, tables } = company.tables;
  for (const product of products)
    product.prices = product.prices.map((price) => Math.round((price * ESCUDOS_PER_EURO) / 10) * 10);
  const id = zones.length + 1;
  tables.push(
    ...tables.slice(0, 6).map((table, index) => ({
      ...table,
      ...{ id: 41 + index, table_number: 41 + index, pos_zone: id },
    })),
  );
  zones.push({
    ...zones[0]!,
    id,
    description: 'Take-Away',
    is_default_zone: false,
    is_delivery: true,
    table_number_range_min: 41,
    table_number_range_max: 99,
  });
  return company;
}

/** Trades that work differently from a café. */
export const demoTrades = (year: number): Company[] => [workshop(year), takeAway(year)];
