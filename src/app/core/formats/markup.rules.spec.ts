/*
 * Pins the exact strings that the markup helpers return, without a DOM. The first cases build text
 * with the `html` template, which escapes only the values and leaves the markup around them alone.
 * The tables then run `safeMarkup` and `stripHtmlTags` over whole texts, so a change to the tag
 * pattern that both share shows up in each.
 */
import { html, stripHtmlTags, safeMarkup } from './markup.rules';

describe('markup', () => {
  it('shows what somebody typed as it was typed', () => {
    expect(html`Retirar <b>${'Silva <Lda> & "Cª"'}</b>?`).toBe(
      'Retirar <b>Silva &lt;Lda&gt; &amp; &quot;Cª&quot;</b>?',
    );
  });

  it('keeps a name that is read from right to left from turning round what follows it', () => {
    // The right-to-left override in the value makes `escapeHtml` wrap it in the isolate pair
    // U+2068 and U+2069, which ends its effect before " pagou". A name without such signs gets no
    // wrapping, as the case above shows.
    expect(html`${'Ana\u202e'} pagou 12,50`).toBe('\u2068Ana\u202e\u2069 pagou 12,50');
  });

  // In `<b<br>>` only the inner `<br>` matches the pattern, so the pieces `<b` and `>` on either
  // side are escaped. The last row passes through both functions: `safeMarkup` leaves `&` alone,
  // or the entities written by `html` would be escaped twice.
  it.each([
    ['A Sair...<br>Por Favor <b>Aguarde</b>.', 'A Sair...<br>Por Favor <b>Aguarde</b>.'],
    ['<span class="text-danger">Ontem</span>', '<span class="text-danger">Ontem</span>'],
    ['Troco < 5', 'Troco &lt; 5'],
    ['<img src=x onerror=alert(1)>', '&lt;img src=x onerror=alert(1)&gt;'],
    ['<span onclick="x" class="a">', '&lt;span onclick="x" class="a"&gt;'],
    [
      '<a href="https://lei.test/a/1" target="_blank">Lei</a>',
      '<a href="https://lei.test/a/1" target="_blank">Lei</a>',
    ],
    ['<a href="javascript:x()" target="_blank">', '&lt;a href="javascript:x()" target="_blank"&gt;'],
    ['<b<br>>', '&lt;b<br>&gt;'],
    [html`<b>${'<b>'}</b>`, '<b>&lt;b&gt;</b>'],
  ])('lets only line breaks, bold, classed spans and links to public pages through: %j', (text, markup) => {
    expect(safeMarkup(text)).toBe(markup);
  });

  // `<Central>` survives because it isn't one of the known tags. The blank in "Mesa 4 12:30" is
  // put in before the `float-right` span, ahead of the removal of the tags.
  it.each([
    ['Conta de <b>Silva &lt;Lda&gt; &amp; Filhos</b><br>Aveiro', 'Conta de Silva <Lda> & Filhos Aveiro'],
    ['Padaria <Central>', 'Padaria <Central>'],
    ['Mesa 4<span class="float-right">12:30</span>', 'Mesa 4 12:30'],
  ])('reads without its markup: %j', (markup, text) => {
    expect(stripHtmlTags(markup)).toBe(text);
  });
});
