import { html } from '../../core/formats/markup.rules';
import type { AlertKey } from '../../core/overlays/alert-queue';
import { failureCode } from '../../core/http/failure.rules';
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

const CHECK_SALES =
  'Deve verificar se a venda foi registada em Funções -> Vendas e re-Imprimir caso tenha sido.';

export const CONNECTION_LOST = `Ao terminar esta operação reparámos que ficou sem sinal de internet.<br><br>${CHECK_SALES}<br>Ao tentar finalizar novamente, poderá correr o risco de duplicar a venda com os mesmos dados e lançar duas vendas iguais.`;

/** What is given back then would be missing in the till. */
export const MAY_BE_ISSUED = `<br><br>Atenção: o documento desta venda pode já ter sido emitido. ${CHECK_SALES}`;

/** Nobody knows whether there is a document. */
export const UNANSWERED = {
  title: 'Sem Resposta do Tessaro!',
  text: 'O documento pode ter sido emitido, apesar de não haver resposta.<br><br>Ao finalizar novamente, é procurado primeiro: nada é emitido duas vezes sem que o confirme.',
};

/** A sale was sent, and its answer lost. `names`: the documents that look like its own; none where nobody can look. */
export function mayHaveDocument(names?: readonly string[]) {
  const title = 'O Documento Pode Já Existir!';
  const lost = 'Esta venda já tinha sido enviada, mas a resposta perdeu-se.';
  if (!names)
    return {
      title,
      text: `${lost} Não é possível verificar aqui se o documento foi emitido, e o cliente pode já ter pago.<br><br>Por favor procure-o em Funções -> Vendas.`,
      // Nobody has seen one yet: no answer is more likely than the other.
      ways: waysOut('Não Foi Emitido', 'Já Foi Emitido', 'tertiary'),
    };
  const listed = names.map((name) => html`<b>${name}</b>`).join('<br>');
  return {
    title,
    text: `${lost} Desde então foi emitido um documento igual:<br><br>${listed}<br><br>Pode ser o desta venda, ou o de outra que custou o mesmo. Por favor verifique-o em Funções -> Vendas.`,
    ways: waysOut('É de Outra Venda', 'É o Desta Venda', 'success'),
  };
}

/** The way to a second document never looks like the one to take. */
const waysOut = (none: string, issued: string, color: AlertKey['color']): AlertKey[] => [
  { text: none, color: 'tertiary', answer: 'none' },
  { text: issued, color, answer: 'issued' },
];

/** Sold after the sale was sent; the names follow. */
export const NOT_KEPT = {
  title: 'Artigos por Lançar de Novo!',
  text: 'Estes artigos não estão no documento, e não foi possível guardá-los noutra venda:',
};

export const SWITCH_TO_INVOICE_RECEIPT =
  'Ao confirmar, o documento irá ser alterado para factura-recibo. Após a alteração, poderá finalizar a venda.';

export function progressTitle(what: string, isPrinting: boolean): string {
  return `A Finalizar${isPrinting ? ' e a Imprimir' : ''} ${what}...`;
}

export function earlierDocument(issued: string, asked: string, paidBy: string): string {
  const isOther = issued !== asked;
  return (
    html`O documento desta venda já tinha sido pedido, e foi emitido com o total de <b>${issued}</b>` +
    (isOther ? html` em vez de <b>${asked}</b>` : '') +
    (paidBy ? html`, pago por <b>${paidBy}</b>` : '') +
    `. Por favor verifique-o em Funções -> Vendas.` +
    (isOther ? '<br><br>Os artigos lançados depois continuam em venda.' : '')
  );
}
