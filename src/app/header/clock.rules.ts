/** "Sexta, 24/07" and "09:05" of what the clocks at the company show: "2026-07-24 09:05:00". */
export function clockTexts(now: string): { date: string; time: string } {
  const day = new Date(`${now.slice(0, 10)}T00:00:00Z`);
  const date = day.toLocaleDateString('pt-PT', {
    weekday: 'short',
    day: '2-digit',
    month: '2-digit',
    timeZone: 'UTC',
  });
  return { date: date.charAt(0).toUpperCase() + date.slice(1), time: now.slice(11, 16) };
}
