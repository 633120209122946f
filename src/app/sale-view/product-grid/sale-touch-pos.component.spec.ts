/*
 * Runs the touch grid against a real user record and a faked cloud search, and checks it through
 * the page: which tiles are shown and which products are asked for. The search requests stay open
 * until a test answers them, so a test decides the order of the answers. Each test closes its
 * grid, since some queries go through the whole document.
 */
import { inputBinding, outputBinding } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { aProduct } from '../../../testing/a-product';
import { aUserRecord } from '../../../testing/a-user-record';
import { typeKeys } from '../../../testing/type-keys';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { AuthUser } from '../../core/session/user-record.rules';
import { UserRecordStore } from '../../core/session/user-record.store';
import type { ProductRequest } from '../adding/product-line.rules';
import { SaleTouchPosComponent } from './sale-touch-pos.component';

type Answer = { results: { id: number }[] };

function openGrid(settings: Partial<AuthUser> = {}) {
  const answers = new Map<string, (answer: Answer) => void>();
  // Keeps the resolver of each request under its text; the test calls it later to let the answer
  // arrive.
  const getProducts = (_priceLine: unknown, search: string) =>
    new Promise<Answer>((answer) => answers.set(search, answer));
  TestBed.configureTestingModule({
    providers: [{ provide: ApiRoutesService, useValue: { getProducts } }],
  });
  // Stored before the component is created, so that its first rendering has these settings. The
  // spread comes last: families or products given by a test replace the default ones entirely.
  TestBed.inject(UserRecordStore).replace(
    aUserRecord({
      families: [{ id: 1, description: 'Cafetaria' }],
      terminal__mobile_products_library: [
        aProduct('TEA', { id: 1, family_id: 1 }),
        aProduct('CAKE', { id: 2, family_id: 1, bar_code: '5601234567890', bar_code_type: 152 }),
      ],
      ...settings,
    }),
  );
  const sold: string[] = [];
  const fixture = TestBed.createComponent(SaleTouchPosComponent, {
    bindings: [
      inputBinding('priceLineId', () => 1),
      outputBinding<ProductRequest>('productClick', ({ code, product }) =>
        sold.push(`${code}: ${product?.code ?? 'unknown'}`),
      ),
    ],
  });
  const page = fixture.nativeElement as HTMLElement;
  // Only an element within the document can take the focus.
  document.body.append(page);
  TestBed.tick();
  return {
    sold,
    answers,
    // Ticks first, so that the tiles reflect signals set just before.
    tiles: () => {
      TestBed.tick();
      return [...page.querySelectorAll('.tk-tile')].map((tile) => tile.getAttribute('data-id'));
    },
    press: (name: string) => page.querySelector<HTMLElement>(name)!.click(),
    search: (text: string) => {
      const field = page.querySelector('input')!;
      field.value = text;
      field.dispatchEvent(new Event('input'));
    },
    close: () => fixture.destroy(),
  };
}

it('shows what the latest search found, in whatever order the answers come', async () => {
  const grid = openGrid();
  grid.press('[aria-label="Pesquisar por Texto"]');
  for (const text of ['ca', 'cak']) {
    grid.search(text);
    // Waits until the request for this text has left; otherwise the next text could replace it
    // before it was ever asked.
    await vi.waitFor(() => {
      TestBed.tick();
      expect(grid.answers.has(text)).toBe(true);
    });
  }
  expect(grid.tiles(), 'until the first answer').toEqual(['CAKE', 'TEA']);
  grid.answers.get('cak')!({ results: [{ id: 2 }] });
  await vi.waitFor(() => expect(grid.tiles()).toEqual(['CAKE']));
  grid.answers.get('ca')!({ results: [{ id: 1 }] });
  // An ignored answer changes nothing that could be waited for, so a timer gives its promise
  // callbacks time to run.
  await new Promise((done) => setTimeout(done));
  expect(grid.tiles()).toEqual(['CAKE']);
  grid.close();
});

it('sells what is scanned after a touch, also when this terminal does not know it', () => {
  const grid = openGrid();
  const tile = document.querySelector<HTMLElement>('[data-id="TEA"]')!;
  // With the focus on the tile, the Enter that ends a scan could press it again; the expected list
  // has TEA only once.
  tile.focus();
  tile.click();
  typeKeys(...'5601234567890', 'Enter', ...'AB-1X2', 'Enter');
  expect(grid.sold).toEqual(['TEA: TEA', '5601234567890: CAKE', 'AB-1X2: unknown']);
  grid.close();
});

/**
 * TEA is in sub-family 11 and WATER in none, so WATER shows only when the whole family does.
 */
const drinks = [{ id: 1, description: 'Bebidas', sub_families: [{ id: 11, description: 'Chás' }] }];
const withTea = [
  aProduct('TEA', { id: 1, family_id: 1, sub_family_id: 11 }),
  aProduct('WATER', { id: 2, family_id: 1 }),
];

const hidesRow = { terminal__pos_layout_families_hide_subfamilies: true };

it.each<[string, Partial<AuthUser>, boolean, string[]]>([
  ['the first sub-family, below its row', {}, true, ['TEA']],
  ['all of a family whose sub-families are hidden', hidesRow, false, ['TEA', 'WATER']],
  ['favourites in the place of that row', { terminal__mobile_favourites: ['WATER'] }, false, ['WATER']],
])('shows %s', (_title, settings, hasRow, tiles) => {
  const grid = openGrid({ families: drinks, terminal__mobile_products_library: withTea, ...settings });
  expect(grid.tiles()).toEqual(tiles);
  expect(document.querySelector('[data-area="sub-families"]') !== null).toBe(hasRow);
  grid.close();
});
