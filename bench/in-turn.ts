const median = (values: number[]): number =>
  [...values].sort((a, b) => a - b)[Math.floor(values.length / 2)]!;

/** Medians of measurements that are taken in turn, so that all see the same machine. */
export async function inTurn(measures: (() => Promise<number>)[], rounds = 9): Promise<number[]> {
  const times: number[][] = measures.map(() => []);
  for (let round = 0; round < rounds; round++) {
    for (const [at, measure] of measures.entries()) times[at]!.push(await measure());
  }
  return times.map(median);
}
