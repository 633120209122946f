/*
 * Runs the questions that a menu or a message asks against a till beside the simulator, with the
 * option picker replaced by a scripted operator. Each test hands its own providers to the till,
 * gets the service from it, and checks what comes back and, for the picker, often also what was
 * asked. The first two tests go through the levels of a menu, the last two through the messages of
 * a line.
 */
import type { SelectOption } from '../../components/pickers/select-option';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { Cancelled } from '../../core/cancelled';
import { MenuLevelsService } from './menu-levels.service';
import { MESSAGES_EDITOR } from './messages-editor';
import { OrderMessagesService } from './order-messages.service';
import { LibraryService } from '../library/library.service';
import { aLine } from '../../../testing/a-sale';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();
const PRICE = 'unit_price_tax_inc';

/** An operator who touches these options one after the other; null leaves the question. */
function touching(...texts: (string | null)[]) {
  const asked: { title?: string; options: string[]; canLeave?: boolean }[] = [];
  const openSelectOptionModal = async (
    options: SelectOption[],
    _current: unknown,
    dialog: { title?: string; backdropDismiss?: boolean },
  ) => {
    asked.push({
      title: dialog.title,
      options: options.map(({ text }) => text ?? ''),
      canLeave: dialog.backdropDismiss,
    });
    // Each question uses up the next text. A script that has run out leaves the question just as
    // null does, so a question too many ends in Cancelled and does not hang.
    const wanted = texts.shift();
    if (!wanted) throw new Cancelled();
    // A text that no option contains makes find give undefined, and reading value then fails with
    // a TypeError instead of Cancelled.
    return options.find(({ text }) => text?.includes(wanted))!.value;
  };
  return { asked, provider: { provide: SelectorsService, useValue: { openSelectOptionModal } } };
}

const menu = aLine({ code: 'MENUAL', is_menu: true, line_unit_value: 11.9, timestamp: 1 });

it('puts a menu together, level by level', async () => {
  // Should a fourth question come, null leaves it, and the three dishes picked before must stay in
  // the line.
  const { asked, provider } = touching('Caldo Verde', 'Bacalhau', 'Vinho', null);
  const till = await tills.terrace([provider]);
  const line = await till.get(MenuLevelsService).askDetailMenuLevels(menu, PRICE);
  // The menu starts at 11.9 and gains 3.0: the soup's option shows 0.5 of that, which leaves 2.5
  // for the other choices.
  expect(line.line_unit_value).toBeCloseTo(14.9);
  expect(line.menu_items?.map(({ code, order_printer_type }) => [code, order_printer_type])).toEqual([
    ['CVERDE', 'cozinha'],
    ['BACBR', 'cozinha'],
    ['VTINTO', 'bar'],
  ]);
  expect(asked[0]).toMatchObject({
    title: '1# Entrada [ Opcional ]',
    options: ['Sopa do Dia', expect.stringMatching(/^Caldo Verde<br.*\+0,50/), 'Não, Obrigado'],
  });
  expect(asked[1]!.options).not.toContain('Não, Obrigado');
});

it('sells no empty menu', async () => {
  const { provider } = touching('Não, Obrigado', null, null, null);
  const till = await tills.terrace([provider]);
  // Not awaited yet, so that the alert can be answered while the call is still under way.
  const asked = till.get(MenuLevelsService).askDetailMenuLevels(menu, PRICE);
  await vi.waitFor(() => expect(till.alert).toBe('Erro ao Lançar o Artigo Menu'));
  till.answer();
  await expect(asked).rejects.toBeInstanceOf(Cancelled);
});

it('asks for the answer to a message, and says what it costs', async () => {
  const { asked, provider } = touching('Bebida de Aveia');
  const till = await tills.terrace([provider]);
  const milk = till.get(LibraryService).getProductLibrary('GALAO')!.messages![0]!;
  const messages = till.get(OrderMessagesService);
  const option = await messages.openDetailOrderMessageOptions(aLine({ code: 'GALAO' }), milk, PRICE);
  expect(option?.description).toBe('Bebida de Aveia');
  expect(asked).toMatchObject([{ title: 'Que leite? [Opcional]', canLeave: true }]);
  expect(asked[0]!.options.at(-1)).toMatch(/^Bebida de Aveia<br.*\+0,30.* €\/uni/);
  expect(messages.getDetailOrderMessageOptionPrice(option!, PRICE).price).toBeGreaterThan(0);
  // A mandatory message with no options has nothing to choose from: the result is null, and the
  // count of questions stays at one.
  const withoutAnswers = { ...milk, is_mandatory: true, options: [] };
  expect(await messages.openDetailOrderMessageOptions(aLine(), withoutAnswers, PRICE)).toBeNull();
  expect(asked).toHaveLength(1);
});

it('leaves a line as it was when its messages are not confirmed', async () => {
  const edited = [{ id: 1, description: 'Cheio' }];
  const answers = [() => Promise.resolve(edited), () => Promise.reject(new Cancelled())];
  const till = await tills.terrace([{ provide: MESSAGES_EDITOR, useValue: () => answers.shift()!() }]);
  const messages = till.get(OrderMessagesService);
  const line = aLine();
  expect((await messages.openDetailOrderMessagesModal(line, PRICE)).order_messages).toEqual(edited);
  // toBe compares identity, so after a cancel the caller gets its own object back and not a copy.
  expect(await messages.openDetailOrderMessagesModal(line, PRICE)).toBe(line);
});
