/** A ticket as somebody reads it: without the printer's commands and without empty lines. */
export const readPaper = (text: string): string[] =>
  text
    .replace(/\x1b[@]|\x1b[!Ea].|\x1dV./gs, '')
    .split('\n')
    .map((line) => line.trimEnd())
    .filter(Boolean);
