/*
 * Builds the forms for offline selling and for the texts at the head and foot of receipts. The
 * receipt texts arrive from the settings as arrays and are spread over numbered text fields, one
 * field a line. Header and footer are marked as one list, so saving one line sends its four
 * neighbours too, read anew just before.
 */
import { choice, type EditorContext, type SettingEditors, text, tick } from './setting-editor';

/**
 * Named by the wait for the offline series only; the switch for offline mode has a word of its
 * own.
 */
const OFFLINE = 'Configurações Offline';
/**
 * Shared by the title, header and footer forms.
 */
const RECEIPTS = 'Configurações de Talões';

/**
 * Gives five fields whatever the length of `lines`: with `pos_ticket_line` and two lines,
 * `pos_ticket_line1` and `pos_ticket_line2` are filled and 3 to 5 start empty. A sixth line would
 * get no field.
 */
const receiptLines = (id: string, lines: readonly string[]) =>
  Array.from({ length: 5 }, (_, index) =>
    text(`${id}${index + 1}`, `#${index + 1}`, { value: lines[index] ?? '' }),
  );

/** What holds for the location of this terminal. */
export function locationEditors(settings: EditorContext) {
  const [title = '', ...header] = settings.locationPosTicketLines;
  // Both offline forms hold fields that `decidesOnOfflineSales` looks for, so their changes are
  // sent through `changeSeries`.
  return {
    'pos-multi-station-offline-serie': {
      title: 'Série Offline',
      word: OFFLINE,
      help: 'Uma Série Offline serve exclusivamente para criação de Documentos em Modo Offline e não deverá ser usada em qualquer outro contexto.<br><br>Poderá criar Séries Offline a partir do BackOffice Tessaro em<br><b>Configurações → Configurações de Documentos → Séries</b>',
      fields: [choice('pos_multi_station_offline_serie', undefined, { required: true })],
    },
    'toggle-pos-offline': {
      title: 'Configurações Offline:',
      word: 'Modo Offline',
      help: 'Para utilizar o Modo Offline, precisará de criar uma Série de Documentos para uso exclusivo neste modo.<br><br><b>Como Configurar?</b><br>1. Active o Modo Offline no BackOffice em <b>Configurações → Configurações POS → Ponto de Venda - POS.</b><br>2. Crie uma Série Offline em <b>Configurações → Configurações de Documentos → Séries.</b><br>3. Active o Modo Offline no posto em <b>Empresa → Modo Offline → Activar Offline + Seleccionar Série Offline.</b>',
      fields: [
        tick('pos_use_multi_station_offline', undefined, { value: settings.locationPosMultiStationOffline }),
        choice('pos_multi_station_offline_serie'),
      ],
    },
    'pos-ticket-line-title': {
      title: 'Título do Cabeçalho dos Talões:',
      word: RECEIPTS,
      help: 'Se preenchido, o conteúdo deste campo será impresso<br>a <b>negrito</b> no topo do cabeçalho do talão.',
      fields: [text('pos_ticket_line0', 'Título', { value: title })],
    },
    'pos-ticket-lines': {
      title: 'Personalizar Cabeçalho dos Talões:',
      word: RECEIPTS,
      section: 'Linhas do Cabeçalho:',
      help: 'Poderá adicionar até 5 linhas personalizadas ao conteúdo impresso no cabeçalho dos seus talões.',
      isOneList: true,
      fields: receiptLines('pos_ticket_line', header),
    },
    'pos-ticket-footer-lines': {
      title: 'Personalizar Rodapé dos Talões:',
      word: RECEIPTS,
      section: 'Linhas do Rodapé:',
      help: 'Poderá adicionar até 5 linhas personalizadas ao conteúdo impresso no rodapé dos seus talões.',
      isOneList: true,
      fields: receiptLines('pos_ticket_footer_line', settings.locationPosTicketFooterLines),
    },
  } satisfies SettingEditors;
}
