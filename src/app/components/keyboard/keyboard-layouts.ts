/** Rows of key names separated by blanks; names in braces are function keys. */
export const fullLayout = {
  default: [
    '{esc} 1 2 3 4 5 6 7 8 9 0 - = {bksp}',
    '{clear} q w e r t y u i o p [ ] \\',
    "{lock} a s d f g h j k l : ' {enter}",
    '{shift} z x c v b n m , . / {shift}',
    '.com @ {space}',
  ],
  shift: [
    '~ ! @ # $ % ^ & * ( ) _ + {bksp}',
    '{tab} Q W E R T Y U I O P { } |',
    '{lock} A S D F G H J K L ; " {enter}',
    '{shift} Z X C V B N M < > ? {shift}',
    '.com @ {space}',
  ],
};

export const numericLayout = {
  default: ['1 2 3 {esc}', '4 5 6 {bksp}', '7 8 9 {clear}', '. 0 {enter}'],
};

export const keyLabels = {
  '{esc}': 'Esc',
  '{tab}': 'Esc',
  '{bksp}': '⌫',
  '{clear}': 'Del',
  '{lock}': 'Caps',
  '{shift}': '⇧',
  '{enter}': 'Enter <span aria-hidden="true">↵</span>',
  '{space}': ' ',
};

/** For keys whose label says nothing when it is read out. */
export const spokenKeys = {
  '{bksp}': 'Apagar',
  '{clear}': 'Limpar',
  '{shift}': 'Maiúsculas',
  '{lock}': 'Fixar Maiúsculas',
  '{space}': 'Espaço',
};
