import { expect, type Locator, type Page } from '@playwright/test';
import type { Control } from '../simulator/control.ts';

/** The till as its operator sees it. */
export class Till {
  constructor(
    private readonly page: Page,
    private readonly cloud: Control,
  ) {}

  /** Opens the till with somebody signed in already. */
  async openSignedIn(who: Parameters<Control['signIn']>[0] = {}, path = '/'): Promise<void> {
    const token = this.cloud.signIn(who);
    await this.page.addInitScript((token) => {
      // Only once: signing out has to last over a reload.
      if (localStorage.getItem('CapacitorStorage.use-token') !== null) return;
      localStorage.setItem('CapacitorStorage.use-token', 'true');
      localStorage.setItem('CapacitorStorage.access-token', token);
    }, token);
    await this.page.goto(path);
  }

  async open(path = '/'): Promise<void> {
    await this.page.goto(path);
  }

  async signIn(email = 'demo@tessaro.test', password = 'demo'): Promise<void> {
    await this.page.getByLabel('E-mail').fill(email);
    await this.page.getByLabel('Palavra-Passe').fill(password);
    await this.press('Iniciar Sessão');
  }

  key(name: string | RegExp): Locator {
    return this.page.getByRole('button', { name });
  }

  async press(name: string | RegExp): Promise<void> {
    await this.key(name).click();
  }

  text(text: string | RegExp): Locator {
    return this.page.getByText(text);
  }

  async choose(field: string | RegExp, option: string | RegExp): Promise<void> {
    await this.page.locator('ion-select', { has: this.page.getByLabel(field) }).click();
    const choice = this.page.getByRole('radio', { name: option });
    await choice.click();
    await expect(choice).toBeHidden();
  }

  alert(title: string): Locator {
    return this.page.getByRole('alertdialog', { name: title });
  }

  async expectHome(company = 'Café Maré Alta, Lda'): Promise<void> {
    await expect(this.page).toHaveURL(/\/pos\/home$/);
    await expect(this.page.locator('app-intro-pos').getByText(company)).toBeVisible();
  }

  async expectSignInForm(): Promise<void> {
    await expect(this.page).toHaveURL(/\/login$/);
    await expect(this.key('Iniciar Sessão')).toBeVisible();
  }
}
