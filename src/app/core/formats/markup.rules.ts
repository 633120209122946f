const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/** A text from outside, so that it shows as it was typed. */
export function escapeHtml(value: unknown): string {
  return String(value ?? '').replace(/[&<>"']/g, (sign) => ENTITIES[sign]!);
}

/** Markup of our own around values from outside: html`Retirar <b>${name}</b>?` escapes the name. */
export function html(markup: TemplateStringsArray, ...values: unknown[]): string {
  return String.raw({ raw: markup }, ...values.map(escapeHtml));
}

const LINE_BREAK_BOLD_OR_SPAN = /<br ?\/?>|<\/?b>|<span(?: class="[\w -]*")?>|<\/span>/gi;

/** What may be drawn as markup: line breaks, bold and classed spans. Everything else shows as text. */
export function safeMarkup(text: string | null | undefined): string {
  const source = text ?? '';
  const kept = source.match(LINE_BREAK_BOLD_OR_SPAN) ?? [];
  return source
    .split(LINE_BREAK_BOLD_OR_SPAN)
    .map((part, index) => part.replace(/[<>]/g, (sign) => ENTITIES[sign]!) + (kept[index] ?? ''))
    .join('');
}
