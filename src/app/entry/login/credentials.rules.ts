/** The e-mails that signed in on this device, oldest first; a text that can't be read holds none. */
export function readHistory(text: string): string[] {
  try {
    const history: unknown = JSON.parse(text);
    if (!Array.isArray(history)) return [];
    return history.filter((email): email is string => typeof email === 'string' && email !== '');
  } catch {
    return [];
  }
}

export function withEmail(history: readonly string[], email: string): string[] {
  return !email || history.includes(email) ? [...history] : [...history, email];
}
