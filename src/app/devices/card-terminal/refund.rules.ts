import type { FormField } from '../../components/forms/form.model';

/** What the operator reads off the ticket of the payment that is given back. */
export interface RefundTicket {
  refund_tpa?: string;
  refund_date?: string;
  refund_time?: string;
  refund_amount?: number;
}

/** What the form asks; an earlier ticket fills it in. */
export function refundFields(ticket: RefundTicket): FormField[] {
  const field = (id: keyof RefundTicket, type: string, label: string): FormField => ({
    id,
    type,
    label,
    value: ticket[id],
    required: true,
  });
  return [
    field('refund_tpa', 'text', 'ID do TPA'),
    field('refund_date', 'text', 'Data: (Ex: YYYY-MM-DD)'),
    field('refund_time', 'text', 'Hora (Ex: HH:MM:SS)'),
    field('refund_amount', 'number', 'Valor'),
  ];
}

/** How the card terminal is told which payment it gives back. */
export interface RefundData {
  pinpad: string;
  timestamp: string;
  amount: number;
}

type RefundFault = { title: string; message: string };

export function refundData(ticket: RefundTicket): RefundData | RefundFault {
  const { refund_tpa: terminal, refund_date: date, refund_time: time, refund_amount: amount = 0 } = ticket;
  if (!terminal) {
    return { title: 'TPA Inválido!', message: 'Deve indicar o ID do seu TPA para devolução.' };
  }
  if (!date || !time) {
    return { title: 'Data/Hora Inválida!', message: 'Deve indicar uma data/hora válida para a devolução.' };
  }
  if (!(amount > 0)) {
    return {
      title: 'Valor Inválido!',
      message: 'Deve indicar um montante válido e maior que zero para a devolução.',
    };
  }
  return {
    pinpad: terminal.padStart(8, '0'),
    timestamp: `${date}${time}`.replace(/[\s\-:;]/g, ''),
    amount,
  };
}
