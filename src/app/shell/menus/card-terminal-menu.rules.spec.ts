/*
 * Checks the menu of the card terminal against the real table of actions. The texts for staff are
 * written out whole, headings and order included, and the other tests compare against that or
 * change a single action. A new or renamed action in the table therefore has to be entered here as
 * well.
 */
import { INGENICO_ACTIONS } from '../../devices/card-terminal/ingenico-actions.rules';
import { cardTerminalMenu } from './card-terminal-menu.rules';

const texts = (isStaff: boolean) =>
  cardTerminalMenu(INGENICO_ACTIONS, { isMaster: false, isStaff }).map(({ text }) => text);

describe('the menu of the card terminal', () => {
  it('offers staff everything but payments', () => {
    expect(texts(true)).toEqual([
      'Supervisor',
      'Abertura de Período',
      'Fecho de Período',
      'Totais do TPA',
      'Estado do TPA',
      'Devolução',
      'Consultas',
      'Última Transacção - Resultado',
      'Última Transacção - POS',
      'Re-Imprimir Último Recibo',
      'Talões',
      'Manutenção',
      'Menu TPA',
      'Menu Manutenção',
      'Menu Supervisor',
      'Teste de Comunicação',
      'Actualizar Software',
    ]);
  });

  it('keeps totals and maintenance from others', () => {
    // What staff see and others don't. No heading is among them, so all three groups keep theirs
    // for everybody.
    const hidden = texts(true).filter((text) => !texts(false).includes(text));
    expect(hidden).toEqual([
      'Totais do TPA',
      'Menu TPA',
      'Menu Manutenção',
      'Menu Supervisor',
      'Teste de Comunicação',
    ]);
  });

  it('leaves what belongs to the master station to it', () => {
    // In the real table this action is offered away from the master station too, as the first test
    // shows. A copy bound to the master station is made for this test, and the shared table stays
    // as it is.
    const actions = { ...INGENICO_ACTIONS, end_period: { ...INGENICO_ACTIONS.end_period!, master: true } };
    const offered = (isMaster: boolean) =>
      cardTerminalMenu(actions, { isMaster, isStaff: true }).some(({ value }) => value === 'end_period');
    expect([offered(true), offered(false)]).toEqual([true, false]);
  });
});
