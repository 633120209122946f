import { Preferences } from '../../core/platform/preferences';

/** Enough for the busiest days; an open copy never stays that long. */
const REMEMBERED = 1000;

/** Sales of this terminal by their guids, also after the till was loaded again. */
export class RememberedSales {
  constructor(private readonly key: string) {}

  async guids(): Promise<readonly string[]> {
    const { value } = await Preferences.get({ key: this.key });
    return value ? value.split(',') : [];
  }

  async has(guid: string): Promise<boolean> {
    return (await this.guids()).includes(guid);
  }

  async add(guid: string): Promise<void> {
    const others = (await this.guids()).filter((one) => one !== guid);
    await Preferences.set({ key: this.key, value: [...others, guid].slice(-REMEMBERED).join(',') });
  }

  async forget(guid: string): Promise<void> {
    const others = (await this.guids()).filter((one) => one !== guid);
    await Preferences.set({ key: this.key, value: others.join(',') });
  }
}
