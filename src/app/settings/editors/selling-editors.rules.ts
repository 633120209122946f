/*
 * Builds the forms for what happens while lines are entered and products are sold: merging lines,
 * sounds, hidden products, tax, stock and reservations. Nearly all are one tick that starts with
 * the record's value. The settings are needed for a single field, the maximum of reservation days,
 * which depends on another tick in the same form. The service finds an editor here by the id of
 * the touched row and sends only the touched fields, as none of these forms is one list.
 */
import { type EditorContext, number, type SettingEditors, tick } from './setting-editor';

/**
 * Shown by the wait for the search bar, for obsolete products and for lines that are never merged.
 */
const POS = 'Configurações POS';
/**
 * Shown by the wait for the secondary tax and for the long description, both of which are about
 * products.
 */
const PRODUCTS = 'Configurações dos Produtos';

/** What all terminals do while something is sold. */
export function sellingEditors(settings: EditorContext) {
  // The number of reservation days is hidden when `limitProductReservationByDays` is off at the
  // time the fields are built. Ticking the limit in the open form doesn't run this code again by
  // itself; the form asks the cloud service instead, as `watchedFields` lists that tick and
  // `use_product_reservations` under `config`. A tick without a label, as for merging on finalize,
  // gets its caption from the service. `help` is markup, so a literal "<" in it has to be escaped.
  return {
    'pos-merge-details-on-finalize': {
      title: 'Juntar Linhas no Ecrã de Finalização',
      fields: [tick('pos_merge_details_on_finalize')],
    },
    'pos-confirmation-beep': {
      title: 'Confirmação Sonora de Inserção de Linhas',
      word: 'Confirmação Sonora ao Inserir Linhas',
      help: 'Ao activar esta opção, cada adição, alteração ou remoção de linhas na venda pos, irão emitir um sinal sonoro a confirmar a acção.',
      fields: [tick('pos_confirmation_beep', 'Activar Confirmação Sonora')],
    },
    'pos-hide-search-bar': {
      title: 'Ocultar Barra de Pesquisas',
      word: POS,
      help: 'Activar esta opção proporciona alguma poupança de espaço no seu ecrã.',
      fields: [tick('pos_hide_search_bar', 'Ocultar Barra de Pesquisas')],
    },
    'pos-hide-obsolete-products': {
      title: 'Ocultar Produtos Obsoletos',
      word: POS,
      help: 'Os produtos marcados como obsoletos são produtos que já não pretende usar mais, mas que, por terem movimentos e existência em stock, não podem ser apagados ou desactivados.',
      fields: [tick('pos_hide_obsolete_products', 'Ocultar Produtos Obsoletos')],
    },
    'pos-never-merge-lines': {
      title: 'Nunca Juntar Linhas',
      word: POS,
      help: 'Ao activar esta opção, novas inserções nunca se juntarão a linhas já existentes.',
      fields: [tick('pos_never_merge_lines', 'Nunca Juntar Linhas')],
    },
    'use-secondary-vat-tax': {
      title: 'Activar o uso da Taxa de IVA Secundária nos Produtos',
      word: PRODUCTS,
      help: 'Em determinadas situações pode ser necessário definir uma taxa de IVA secundária nos Produtos (ex: Vendas "Take-Away" em Restauração).',
      fields: [tick('use_secondary_vat_tax', 'Usar Taxa de IVA Secundária')],
    },
    'use-long-description': {
      title: 'Activar o uso da Descrição Alargada nos Produtos',
      word: PRODUCTS,
      help: 'Activar esta opção permite o uso da Descrição Alargada nas linhas dos documentos.',
      fields: [tick('use_long_description', 'Usar Descrição Alargada')],
    },
    'use-final-customer-account': {
      title: 'Usar Conta-Corrente do Consumidor Final Genérico',
      word: 'Configurações',
      help: 'O <b>consumidor final genérico</b> é o cliente usado por defeito nos seus documentos de venda. Ao desactivar esta opção, a emissão de documentos sem cliente fica ligeiramente mais rápida. Se a maioria dos seus documentos não tem cliente, considere desactivá-la.',
      fields: [tick('use_final_customer_account', 'Usar Conta-Corrente do Consumidor Final')],
    },
    'use-stock-management': {
      title: 'Activar Gestão de Stocks',
      word: 'Configurações',
      help: 'Esta opção controla a gestão de stocks a nível geral da aplicação. Quando está desactivada, as opções de stock de cada produto são ignoradas e nenhum documento movimenta stock.<br><br>Restaurantes, cafés, pastelarias e bares que não controlam o seu stock no Tessaro devem desactivá-la, para um registo muito mais rápido.<br><br>Inventários, guias e compras continuam disponíveis com a opção desactivada.',
      fields: [tick('use_stock_management', 'Usar Gestão de Stocks')],
    },
    'use-product-reservations': {
      title: 'Usar Reservas de Produtos',
      word: 'Parâmetros das Reservas de Produtos',
      help: 'Active esta opção para permitir o uso de Reservas de Produtos.',
      fields: [
        tick('use_product_reservations', 'Usar Reservas de Produtos'),
        tick('limit_product_reservation_by_days', 'Limitar dias de Reserva'),
        number('max_product_reservation_days', 'Número Máximo de Dias a Reservar', {
          hidden: !settings.limitProductReservationByDays,
        }),
      ],
    },
  } satisfies SettingEditors;
}
