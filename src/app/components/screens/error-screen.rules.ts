/*
 * Chooses the texts, the icon and the allowed ways out for one error text. The cases are tried
 * from top to bottom, and the last one takes whatever the first two leave.
 */
import { ErrorNetworkType } from '../../core/enums';

interface ErrorScreenText {
  icon: string;
  color: string;
  /** Markup. */
  heading: string;
  line: string;
  useContact: boolean;
  canRetry: boolean;
}

export function errorScreenText(error: string): ErrorScreenText {
  if (error.includes(ErrorNetworkType.server))
    return {
      icon: 'alert-circle-outline',
      color: 'ink-danger',
      heading: 'Erro de Ligação ao Tessaro!',
      line: '',
      useContact: true,
      canRetry: true,
    };
  if (error.includes(ErrorNetworkType.denied))
    return {
      icon: 'close-circle-outline',
      color: 'ink-danger',
      heading: 'A sua Sessão de Caixa foi Fechada ou Expirou!',
      line: 'Não existe nenhuma sessão de caixa aberta para o seu utilizador/terminal.',
      useContact: true,
      canRetry: false,
    };
  // An own message such as "Sem dados" becomes the heading, with no line below but with the
  // contact. An empty text gives the offline heading with its advice and no contact.
  return {
    icon: 'cloud-offline-outline',
    color: '',
    heading: error || 'Erro de Ligação à Internet!',
    line: error ? '' : 'Por favor verifique a ligação de internet e tente novamente.',
    useContact: error !== '',
    canRetry: true,
  };
}
