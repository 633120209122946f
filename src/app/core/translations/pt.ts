/** Elsewhere than in `COMMON` a key is its own Portuguese text. */
export const pt = {
  COMMON: {
    COPYRIGHT_TEXT: '© {{year}} Tessaro. Todos os direitos reservados.',
    DEMO_COMPANY: 'Empresa de Demonstração',
    GOTO: 'Ir para',
    LANGUAGE: { EN: 'Inglês', ES: 'Espanhol', FR: 'Francês', PT: 'Português' },
    LAYOUT_MODE: { CHECKOUT: 'Checkout', REST: 'Restauração', TOUCH: 'Touch' },
    MOTTO: 'O seu negócio sempre em movimento',
    OPEN_TILL: 'Abrir Caixa',
    STAFF: 'Staff',
    UNKNOWN: 'Desconhecido',
    USER: 'Utilizador',
  },
};
