/** What the calendar's keys and wheels say of themselves, which the component library knows in English only. */
const WORDS: Record<string, string> = {
  'Show year picker': 'Escolher Mês e Ano',
  'Hide year picker': 'Voltar aos Dias',
  'Previous month': 'Mês Anterior',
  'Next month': 'Mês Seguinte',
  'Select a date': 'Data',
  'Select a day': 'Dia',
  'Select a month': 'Mês',
  'Select a year': 'Ano',
  'Select an hour': 'Hora',
  'Select a minute': 'Minutos',
};

/** Translates them now and whenever the calendar names one anew. */
export function speakPortuguese(calendar: ParentNode & Node): void {
  const translate = () => {
    // Keys and wheels hand their name on to a part within them.
    const parts = [...calendar.querySelectorAll('[aria-label], ion-button')].flatMap((part) => [
      part,
      ...(part.shadowRoot?.querySelectorAll('[aria-label]') ?? []),
    ]);
    for (const part of parts) {
      const english = part.getAttribute('aria-label') ?? '';
      const word = WORDS[english] ?? english.replace(/^Today,/, 'Hoje,');
      if (word !== english) part.setAttribute('aria-label', word);
    }
  };
  translate();
  new MutationObserver(translate).observe(calendar, {
    subtree: true,
    childList: true,
    attributeFilter: ['aria-label'],
  });
}
