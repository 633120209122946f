import { stripHtmlTags } from '../formats/markup.rules';
import { failureCode, failureText } from '../http/failure.rules';
import { capitalized } from '../utils/texts.rules';

export interface BusyText {
  title: string;
  subtitle: string;
}

/** A plain word is what is being loaded; a ready text is a title and, after its line break, a second line. */
export function busyText(text = '', isReady = false): BusyText {
  if (!text) return { title: 'A Carregar Dados...', subtitle: 'Por Favor Aguarde.' };
  if (!isReady) return { title: `A Carregar ${text}...`, subtitle: 'Por Favor Aguarde.' };

  const [title = '', subtitle = ''] = text.split(text.includes('</br>') ? '</br>' : /<br ?\/?>/);
  return { title, subtitle: !subtitle || /[.!]$/.test(subtitle) ? subtitle : `${subtitle}.` };
}

interface AlertText {
  title: string;
  text: string;
}

export function errorAlertText(action: string, error: unknown, isRawTitle = false): AlertText {
  const title = isRawTitle ? action : `Erro ao ${action || 'Carregar Dados'}`;
  const text = errorText(error);
  return text ? { title: stripHtmlTags(title), text: capitalized(text) } : { title: 'Aviso!', text: title };
}

function errorText(error: unknown): string {
  if (error === 0) return '';
  if (Array.isArray(error)) return error.map(readable).filter(Boolean).join('.<br>');

  const message = readable(failureText(error));
  const code = failureCode(error);
  if (code) return `Erro: ${code}${message && `<br>Mensagem: ${message}`}`;
  return message.replaceAll('. ', '.<br>');
}

/** The cloud service names wrong fields in a record; an operator reads its words, not its braces. */
function readable(text: unknown): string {
  if (typeof text !== 'string' || !/^[{[]/.test(text)) return String(text ?? '');
  try {
    return words(JSON.parse(text)).join('<br>');
  } catch {
    return text;
  }
}

function words(value: unknown): string[] {
  if (value === null || typeof value === 'boolean') return [];
  if (typeof value !== 'object') return [String(value)];
  return Object.entries(value).flatMap(([key, entry]) => (key === 'error_code' ? [] : words(entry)));
}
