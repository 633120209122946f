// Written out, because the home screen would wait for the browser to look them up.
const WEEKDAYS = ['Domingo', 'Segunda', 'Terça', 'Quarta', 'Quinta', 'Sexta', 'Sábado'];

/** "Sexta, 24/07" and "09:05" of what the clocks at the company show: "2026-07-24 09:05:00". */
export function clockTexts(now: string): { date: string; time: string } {
  const weekday = new Date(`${now.slice(0, 10)}T00:00:00Z`).getUTCDay();
  return { date: `${WEEKDAYS[weekday]}, ${now.slice(8, 10)}/${now.slice(5, 7)}`, time: now.slice(11, 16) };
}
