/** What Angular's validators leave behind. */
interface FieldErrors {
  required?: boolean;
  email?: boolean;
  number?: boolean;
  minlength?: { requiredLength: number };
  maxlength?: { requiredLength: number };
}

/** The same as sentences; a failed pattern marks the field without a word. */
export function errorLines(errors: FieldErrors | null): string[] {
  const { required, email, number, minlength, maxlength } = errors ?? {};
  return [
    required && 'Campo é obrigatório*',
    email && 'Introduza E-mail válido*',
    number && 'Introduza número válido*',
    minlength && `Campo deve ter no mínimo ${minlength.requiredLength} caracteres`,
    maxlength && `Campo deve ter no máximo ${maxlength.requiredLength} caracteres`,
  ].filter((line) => typeof line === 'string');
}
