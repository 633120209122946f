/*
 * Checks the texts for the pole display and the payload of the digital screen without any agent.
 * The pole cases compare whole lines of 20 characters, spaces included; the screen cases call the
 * rules with simple formats, so the expected amounts depend on no locale.
 */
import { aLine, aSale } from '../../../testing/a-sale';
import { getDisplayItems } from './digital-display.rules';
import { type DisplayPosition, getDisplayLine } from './pole-display.rules';

// The euro sign becomes three letters before the text is aligned: `TOTAL 12,50 EUR` has 15
// characters and gets 5 spaces at its left. Centred, an odd rest puts the extra space at the
// right, 2 before and 3 after. A number is the column where the text starts, so at 18 only `fi`
// still fits.
it.each<[string | null, DisplayPosition, string]>([
  ['TOTAL 12,50 €', 'right', '     TOTAL 12,50 EUR'],
  ['SEJA BEM-VINDO', 'center', '   SEJA BEM-VINDO   '],
  ['123456789012345', 'center', '  123456789012345   '],
  ['um texto que é longo demais', 'right', 'um texto que e longo'],
  ['Feijão\r\ncom Açúcar', 0, 'Feijaocom Acucar    '],
  ['fim', 18, '                  fi'],
  [null, 0, ' '.repeat(20)],
])('"%s" stands on the display at %s', (text, position, line) => {
  expect(getDisplayLine(text, position)).toBe(line);
});

describe("the customer's screen", () => {
  // Two and three decimals keep the formats apart, so a swapped amount and unit price would show.
  const formats = {
    amount: (value: number) => value.toFixed(2),
    unitPrice: (value: number) => value.toFixed(3),
  };
  const show = (sale: ReturnType<typeof aSale> | null, onFinalize = false) =>
    getDisplayItems(sale, { hide_items_prices: true }, formats, { onFinalize });

  it('shows each line with its notes, and nothing from outside as markup', () => {
    // The message with quantity 0 must vanish, and the one with an option shows `Centeio` instead
    // of its description.
    const line = aLine({
      short_description: 'Tosta <script>',
      line_total_value: 1.6,
      is_menu: true,
      menu_items: [aLine({ short_description: 'Sopa <b>do dia</b>' })],
      order_messages: [
        { id: 1, description: 'Sem <b>sal</b>' },
        { id: 3, description: 'Queijo', quantity: 0 },
        { id: 2, description: 'Pão', has_option: true, option_description: 'Centeio' },
      ],
    });
    const [item] = show(aSale({ details: [line], total_amount: 1.6 })).items;
    expect(item!.description).toBe(
      'Tosta &lt;script&gt;<small class="ml-5 fw-normal"><br>-> Sem &lt;b&gt;sal&lt;/b&gt;,<br>-> Centeio</small>',
    );
    expect(item!.extras).toContain('1 x Centeio');
    expect(item!.extras).not.toContain('<b>');
    expect([item!.line_unit_value, item!.line_total_value]).toEqual(['0.800', '1.60']);
  });

  it('is empty without a sale, with the settings of the screen', () => {
    const empty = {
      items: [],
      total: '0.00 EUR',
      keep_split_screen: false,
      hide_items: false,
      hide_items_prices: true,
    };
    // A sale without lines gives the same payload as no sale at all.
    expect([show(null), show(aSale())]).toEqual([empty, empty]);
  });

  it('says at the end what was paid', () => {
    const sale = aSale({
      details: [aLine()],
      total_amount: 0.8,
      total_amount_received: 1,
      amount_cash_change: 0.2,
    });
    expect(show(sale, true)).toMatchObject({ onfinalize: true, received: '1.00', change: '0.20' });
    expect(show(sale)).not.toHaveProperty('received');
  });
});
