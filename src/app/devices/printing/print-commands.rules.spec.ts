/*
 * Checks that the shapes in which print data arrives all end as one flat list of commands.
 * Neighbouring texts are joined only when the list holds nothing else.
 */
import type { PrintItem } from '../../core/records/print-reply.model';
import { type Printable, toCommands } from './print-commands.rules';

const [centre, cut] = [{ command: 'alignCenter' }, { command: 'cut', args: '' }];
const print = (args: string) => ({ command: 'print', args });

// A single record keeps the texts around it apart: each becomes a print command in its own place,
// so the order of the ticket stays.
it.each<[string, Printable, readonly PrintItem[]]>([
  ['a text', 'Olá', [print('Olá')]],
  ['texts, in one piece', ['a', 'b'], [print('ab')]],
  ["the cloud service's texts", { print_commands: ['a', 'b'] }, [print('ab')]],
  ['its only text, without a list', { print_commands: 'a' }, [print('a')]],
  ['one command', cut, [cut]],
  [
    "the cloud service's commands, also in lists",
    { print_commands: [[centre, print('x')], cut] },
    [centre, print('x'), cut],
  ],
  ['a text among commands', [centre, 'a'], [centre, print('a')]],
  ['nothing', { print_commands: [] }, []],
])('prints %s', (_what, data, commands) => {
  expect(toCommands(data)).toEqual(commands);
});

it('leaves everything as it is when told so', () => {
  expect(toCommands(['a', 'b'], { raw: true })).toEqual(['a', 'b']);
});
