/** A wait that ends after a minute at the latest, and says then what it waited for. */
export function within<T>(what: string, wait: Promise<T>, seconds = 60): Promise<T> {
  let timer: NodeJS.Timeout;
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error(`Waited ${seconds} s for ${what}`)), seconds * 1000);
  });
  return Promise.race([wait, limit]).finally(() => clearTimeout(timer));
}
