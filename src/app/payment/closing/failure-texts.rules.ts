import { DocumentNature } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import type { AlertKey } from '../../core/overlays/alert-queue';
import { failureCode } from '../../core/http/failure.rules';
import type { PosSale } from '../../core/records/sale.model';
import { isNotMadeHere, offlineFailureText } from '../../offline/offline-failure.rules';

export const CHANGED_MEANWHILE = {
  title: 'A Venda Foi Alterada!',
  text: 'Os artigos mudaram enquanto a venda era finalizada. Por favor confirme o total e finalize de novo.',
};

export const CANNOT_FINALIZE = {
  title: 'Não é possível Finalizar Venda',
  text: 'Para finalizar o documento, deve inserir pelo menos uma linha e o total deve ser maior que 0.',
};

/** They were for another document, customer or total. */
export const PAYMENTS_GONE = {
  title: 'Pagamentos Retirados!',
  text: 'O pagamento já não corresponde ao documento ou ao total. Por favor indique de novo como a venda é paga.',
};

/** A device has taken money, and would be the only one to know of it. */
export const DOCUMENT_WITHOUT_PAYMENTS = {
  title: 'O Documento Não Leva o Pagamento!',
  text: 'Já foi recebido um pagamento, que este tipo de documento não regista.<br><br>Por favor escolha outro documento, ou devolva o pagamento primeiro.',
};

export const NO_DOCUMENT =
  'Não foi possível finalizar o documento com sucesso!<br><br>Por favor valide os dados inseridos e tente novamente. Caso o erro persista apague a venda e inicie uma nova.';

/** Why this till could not make the document itself. */
export function offlineFailure(error: unknown): string {
  // The reason stands there in plain words, and our own code tells him nothing.
  const code = isNotMadeHere(error) ? '' : failureCode(error);
  const details = code ? html`<br /><b>Código Erro:</b> ${code}` : '';
  return `Não foi possível finalizar o documento com sucesso!<br><br><span class="text-danger"><b>Erro:</b> ${offlineFailureText(error)}${details}</span><br><br>A venda continua aberta. Por favor finalize-a de novo; caso o erro persista, contacte o nosso suporte.`;
}

/** Some lists stand only in the cloud service's own pages. */
const LISTS: Partial<Record<DocumentNature, string>> = {
  [DocumentNature.purchase_order]: 'Funções -> Encomendas',
  [DocumentNature.transport_guide]: 'Funções -> Guias',
  [DocumentNature.work_sheet]: 'Folhas de Obra, no Serviço Tessaro',
};

/** Where the operator finds the document of a sale. */
export function listWith({
  document_nature,
  is_reservation,
  is_internal_consumption,
  is_laundry,
}: PosSale): string {
  if (is_reservation) return 'Funções -> Reservas';
  if (is_internal_consumption) return 'Documentos Internos, no Serviço Tessaro';
  const isWashed = is_laundry && document_nature === DocumentNature.work_sheet;
  return isWashed ? 'Funções -> Trabalhos' : (LISTS[document_nature] ?? 'Funções -> Vendas');
}

const checkList = (sale: PosSale) =>
  `Deve verificar se a venda foi registada em ${listWith(sale)} e re-Imprimir caso tenha sido.`;

export const connectionLost = (sale: PosSale) =>
  `Ao terminar esta operação reparámos que ficou sem sinal de internet.<br><br>${checkList(sale)}<br>Ao tentar finalizar novamente, poderá correr o risco de duplicar a venda com os mesmos dados e lançar duas vendas iguais.`;

/** What is given back then would be missing in the till. */
export const mayBeIssued = (sale: PosSale) =>
  `<br><br>Atenção: o documento desta venda pode já ter sido emitido. ${checkList(sale)}`;

/** Nobody knows whether there is a document. */
export const UNANSWERED = {
  title: 'Sem Resposta do Tessaro!',
  text: 'O documento pode ter sido emitido, apesar de não haver resposta.<br><br>Ao finalizar novamente, é procurado primeiro: nada é emitido duas vezes sem que o confirme.',
};

/** A sale was sent, and its answer lost. */
export interface DocumentQuestion {
  title: string;
  text: string;
  ways: AlertKey[];
}

const MAY_EXIST = 'O Documento Pode Já Existir!';
const LOST = 'Esta venda já tinha sido enviada, mas a resposta perdeu-se.';

/** The till can't look. */
export const mayHaveDocument = (sale: PosSale, isOnline: boolean): DocumentQuestion => ({
  title: MAY_EXIST,
  text:
    `${LOST} Não é possível verificar aqui se o documento foi emitido, e o cliente pode já ter pago.<br><br>` +
    (isOnline
      ? `Por favor procure-o em ${listWith(sale)}.`
      : `Sem ligação à internet não o pode ver agora. Se puder esperar, procure-o em ${listWith(sale)} quando a ligação voltar.`),
  // Nobody has seen one yet: no answer is more likely than the other.
  ways: waysOut('Não Foi Emitido', 'Já Foi Emitido', 'tertiary'),
});

/** `name`: of a document that looks like its own. */
export const looksLikeDocument = (sale: PosSale, name: string): DocumentQuestion => ({
  title: MAY_EXIST,
  text: `${LOST} Desde então foi emitido um documento igual:<br><br>${html`<b>${name}</b>`}<br><br>Pode ser o desta venda, ou o de outra que custou o mesmo. Por favor verifique-o em ${listWith(sale)}.`,
  ways: waysOut('É de Outra Venda', 'É o Desta Venda', 'success'),
});

/** The way to a second document never looks like the one to take. */
const waysOut = (none: string, issued: string, color: AlertKey['color']): AlertKey[] => [
  { text: none, color: 'tertiary', answer: 'none' },
  { text: issued, color, answer: 'issued' },
];

export const SWITCH_TO_INVOICE_RECEIPT =
  'Ao confirmar, o documento irá ser alterado para factura-recibo. Após a alteração, poderá finalizar a venda.';

export function progressTitle(what: string, isPrinting: boolean): string {
  return `A Finalizar${isPrinting ? ' e a Imprimir' : ''} ${what}...`;
}

/** Its document was made from what was sent first. `differences`: what it says in place of what would be sent now. */
export const earlierDocument = (sale: PosSale, differences: readonly string[], hasMore: boolean): string =>
  `O documento desta venda já tinha sido pedido, e foi emitido ${differences.join(', ')}. Por favor verifique-o em ${listWith(sale)}.` +
  (hasMore ? '<br><br>Os artigos lançados depois continuam em venda.' : '');

/** Nobody here knows its number. `hasTickets`: visitors may be waiting for theirs. */
export const notPrinted = (sale: PosSale, hasTickets: boolean) => ({
  title: 'Documento por Imprimir!',
  text:
    `O documento já foi emitido, mas não é possível imprimi-lo aqui. Por favor abra-o em ${listWith(sale)} e imprima-o.` +
    (hasTickets
      ? '<br><br>Se tiver bilhetes, imprima-os lá em "Imprimir Tickets": só depois abrem os torniquetes.'
      : ''),
});

/** Of a table, only a part was sent. */
export const partFirst = ({ partial_number, _total_amount, sent }: PosSale) => ({
  title: 'Falta Terminar um Pagamento Parcial!',
  text:
    html`O pagamento ${partial_number} de <b>${_total_amount}</b> ` +
    (sent?.issued
      ? 'já foi feito, mas os artigos ainda estão na conta. Saem primeiro; o resto continua por pagar.'
      : 'já tinha sido enviado, mas a resposta perdeu-se. É terminado primeiro; o resto da conta continua por pagar.'),
});
