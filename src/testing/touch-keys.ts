export const keyNamed = (text: string) =>
  [...document.querySelectorAll('button')].find((key) => key.textContent?.trim() === text);

/** Touches one key after the other, each as soon as it is on the screen. */
export async function touchKeys(...texts: string[]): Promise<void> {
  for (const text of texts) {
    await vi.waitFor(() => expect(keyNamed(text), text).toBeDefined());
    keyNamed(text)!.click();
  }
}
