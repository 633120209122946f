/*
 * Builds the forms that decide when a seller must be named, how long he stays bound to the till
 * and whether his actions are kept, along with the interval of synchronisation. What a seller is
 * called depends on whether the terminal works as a restaurant, so the words are fetched first and
 * then put into titles, labels and help. The editors are rebuilt at each lookup, so a change of
 * layout mode shows in the texts once the settings have it.
 */
import { salesmanWords } from '../../salesman/salesman.rules';
import { type EditorContext, number, readOnlyWhen, type SettingEditors, tick } from './setting-editor';

/** Who sells, and what is kept of it. */
export function salesmenEditors(settings: EditorContext) {
  // The sentences below say "do", "um" and "novo" around these words, so they read well only with
  // masculine nouns.
  const { one, many } = salesmanWords(settings.terminalPosLayoutModeIsRestaurant);
  // For use in mid-sentence: "Vendedor" would become "vendedor". The whole word is lowered, not
  // just its first letter.
  const [oneLow, manyLow] = [one.toLowerCase(), many.toLowerCase()];
  // Closes the help of the two forms that ask for the seller again, after a sale and after a
  // timeout.
  const forSeveral = `Este modo de trabalho é recomendado sempre que existam vários ${manyLow} a trabalhar em simultâneo no mesmo terminal pos.`;
  // The switch for authentication is read-only unless the billing system is that of sales;
  // `readOnlyWhen` gives an empty object otherwise, so the spread leaves the field as it was. The
  // forms for saved actions and for synchronisation have fixed texts and don't follow the words
  // above.
  return {
    'ask-salesman-in-pos': {
      title: `Indicar ${one} por Documento:`,
      word: `Opção Indicar ${one} por Documento`,
      help: `Ao activar esta opção torna obrigatória a indicação do ${one} em cada documento no módulo de Ponto de Venda (POS). Deve indicar o ${one} antes de finalizar cada documento.`,
      fields: [tick('ask_salesman_in_pos', `Indicar ${one} por Documento`)],
    },
    'pos-use-salesman-authentication': {
      title: `Gestão de acessos por ${one}:`,
      word: `Opção para Gestão de Acessos por ${one}`,
      help: `Ao activar esta opção torna obrigatória a indicação do ${one} no início de cada operação e cada venda. Esta opção também permite limitar os acessos ao pos de acordo com as permissões de cada ${oneLow}.`,
      fields: [
        tick('pos_use_salesman_authentication', `Indica se faz Gestão de Acessos por ${one}`, {
          value: settings.posUseSalesmanAuthentication,
          ...readOnlyWhen(!settings.isPosBillingSystemSales),
        }),
      ],
    },
    'pos-unbind-salesman-after-sale': {
      title: `Pedir ${one} após cada Venda:`,
      word: `Opção para Pedir ${one} após cada Venda`,
      help: `Ao activar esta opção, caso esteja a utilizar a opção "Gestão de Acessos por ${one}", sempre que um ${oneLow} termine uma venda, será novamente solicitado a seleccionar novo ${oneLow}.<br><br>${forSeveral}`,
      fields: [tick('pos_unbind_salesman_after_sale', `Indica se Pede ${one} após cada Venda`)],
    },
    'pos-unbind-salesman-after-timeout': {
      title: `Pedir ${one} após Timeout:`,
      word: `Opção para Pedir ${one} após Timeout`,
      help: `Ao activar esta opção, caso esteja a utilizar a opção "Gestão de Acessos por ${one}", sempre que fique inactivo por um período de tempo, será novamente solicitado a seleccionar novo ${oneLow}.<br><br>${forSeveral}`,
      fields: [number('pos_unbind_salesman_after_timeout', `Indica quando pede ${one} após Inactividade`)],
    },
    'pos-update-salesman-on-finalize': {
      title: `Actualizar ${one} da Venda ao Finalizar:`,
      word: `Opções de ${one}`,
      help: `Ao activar esta opção, o ${one} associado à venda será actualizado quando esta for finalizada.<br>Isto é, ficará associado à venda o ${one} que a finaliza, e não o que a iniciou.`,
      fields: [tick('pos_update_salesman_on_finalize')],
    },
    'pos-save-salesman-actions': {
      title: 'Activar a Gravação de Acções de Empregados',
      word: 'Usa gravação de Acções de Empregado',
      help: 'Ao activar esta opção passará a ser possível, guardar as acções relacionadas com as vendas/pedidos do empregado',
      fields: [tick('pos_save_salesman_actions', 'Gravar Acções do Empregado')],
    },
    'pos-sync-time': {
      title: 'Intervalo de Sincronização',
      word: 'Alterar Intervalo de Sincronização',
      help: 'Define o intervalo (horas) em que a data offline é sincronizada com o servidor',
      fields: [number('pos_sync_time', 'Intervalo de Sincronização')],
    },
  } satisfies SettingEditors;
}
