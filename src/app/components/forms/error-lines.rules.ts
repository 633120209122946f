/** What Angular's validators leave, as sentences; a failed pattern marks the field without a word. */
export function errorLines(errors: Record<string, any> | null): string[] {
  if (!errors) return [];
  return [
    errors['required'] && 'Campo é obrigatório*',
    errors['email'] && 'Introduza E-mail válido*',
    errors['number'] && 'Introduza número válido*',
    errors['minlength'] && `Campo deve ter no mínimo ${errors['minlength'].requiredLength} caracteres`,
    errors['maxlength'] && `Campo deve ter no máximo ${errors['maxlength'].requiredLength} caracteres`,
  ].filter(Boolean);
}
