const ENTITIES: Record<string, string> = {
  '&': '&amp;',
  '<': '&lt;',
  '>': '&gt;',
  '"': '&quot;',
  "'": '&#39;',
};

/** Letters and marks that are read from right to left. */
const RIGHT_TO_LEFT = /[\u0590-\u08ff\u200f\u202b\u202e\u2067\ufb1d-\ufdff\ufe70-\ufefc]/;

/** A text from outside, so that it shows as it was typed, and turns round nothing that stands beside it. */
export function escapeHtml(value: unknown): string {
  const text = String(value ?? '').replace(/[&<>"']/g, (sign) => ENTITIES[sign]!);
  return RIGHT_TO_LEFT.test(text) ? `\u2068${text}\u2069` : text;
}

/** Markup of our own around values from outside: html`Retirar <b>${name}</b>?` escapes the name. */
export function html(markup: TemplateStringsArray, ...values: unknown[]): string {
  return String.raw({ raw: markup }, ...values.map(escapeHtml));
}

const OUR_TAGS =
  /<br ?\/?>|<\/?b>|<span(?: class="[\w -]*")?>|<\/span>|<a href="https:\/\/[\w./-]+" target="_blank">|<\/a>/gi;

/** What may be drawn as markup: line breaks, bold, classed spans and links to public pages. Everything else shows as text. */
export function safeMarkup(text: string | null | undefined): string {
  const source = text ?? '';
  const kept = source.match(OUR_TAGS) ?? [];
  return source
    .split(OUR_TAGS)
    .map((part, index) => part.replace(/[<>]/g, (sign) => ENTITIES[sign]!) + (kept[index] ?? ''))
    .join('');
}

const SIGNS: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', '#39': "'", nbsp: ' ' };
/** What follows these stands on a line or in a column of its own, so without them it needs a blank before it. */
const WORD_BREAK = /<br ?\/?>|(?=<span class="(?:full-width|float-right))/gi;

/** What a reader sees of a markup text: for searches, names and other places that show no markup. */
export function stripHtmlTags(markup: string | null | undefined): string {
  const source = markup ?? '';
  if (!/[<&]/.test(source)) return source;
  return source
    .replace(WORD_BREAK, ' ')
    .replace(OUR_TAGS, '')
    .replace(/&(amp|lt|gt|quot|#39|nbsp);/g, (_entity, name: string) => SIGNS[name]!);
}
