import type { TextKey } from './dictionary.rules';

/** Elsewhere than in `COMMON` a key is its own Portuguese text. */
export const pt: Partial<Record<TextKey, string>> = {
  'COMMON.COPYRIGHT_TEXT': '© {{year}} Tessaro. Todos os direitos reservados.',
  'COMMON.DEMO_COMPANY': 'Empresa de Demonstração',
  'COMMON.GOTO': 'Ir para',
  'COMMON.LANGUAGE.EN': 'Inglês',
  'COMMON.LANGUAGE.ES': 'Espanhol',
  'COMMON.LANGUAGE.FR': 'Francês',
  'COMMON.LANGUAGE.PT': 'Português',
  'COMMON.LAYOUT_MODE.CHECKOUT': 'Checkout',
  'COMMON.LAYOUT_MODE.REST': 'Restauração',
  'COMMON.LAYOUT_MODE.TOUCH': 'Touch',
  'COMMON.MOTTO': 'O seu negócio sempre em movimento',
  'COMMON.OPEN_TILL': 'Abrir Caixa',
  'COMMON.STAFF': 'Staff',
  'COMMON.UNKNOWN': 'Desconhecido',
  'COMMON.USER': 'Utilizador',
};
