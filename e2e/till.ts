import { expect, type Locator, type Page } from '@playwright/test';
import type { Control } from '../simulator/control.ts';
import { type Scene, setScene } from './scene.ts';

/** The till as its operator sees it. */
export class Till {
  constructor(
    readonly page: Page,
    private readonly cloud: Control,
  ) {}

  /** Opens the till with somebody signed in already. */
  async openSignedIn(who: Parameters<Control['signIn']>[0] = {}, path = '/'): Promise<void> {
    await this.openWith(this.cloud.signIn(who), {}, path);
  }

  /** Opens the till in the middle of a day, with sales that others have begun. */
  async startWith(scene: Scene): Promise<void> {
    const { token, stored } = setScene(this.cloud, scene);
    await this.openWith(token, stored);
  }

  private async openWith(token: string, stored: Record<string, string>, path = '/'): Promise<void> {
    const memory = {
      ...stored,
      'CapacitorStorage.use-token': 'true',
      'CapacitorStorage.access-token': token,
    };
    await this.page.addInitScript((memory) => {
      // Only once: signing out has to last over a reload. The frame that shows a PDF has no storage at all.
      if (window.localStorage?.getItem('CapacitorStorage.use-token') !== null) return;
      Object.assign(localStorage, memory);
    }, memory);
    await this.page.goto(path);
  }

  async setClock(time: string): Promise<void> {
    await this.page.clock.install({ time: new Date(time) });
  }

  /** Lets time go by, where the clock was set. */
  async pass(ms: number): Promise<void> {
    await this.page.clock.fastForward(ms);
  }

  /** Lets the browser pass for a device with the till's own program. To be called before the till opens. */
  async playDevice(formFactor: 'phone' | 'tablet'): Promise<void> {
    await this.page.addInitScript((device) => sessionStorage.setItem('device', device), formFactor);
  }

  async open(path = '/'): Promise<void> {
    await this.page.goto(path);
  }

  async signIn(email = 'demo@tessaro.test', password = 'demo'): Promise<void> {
    await this.page.getByLabel('E-mail').fill(email);
    await this.page.getByLabel('Palavra-Passe').fill(password);
    await this.press('Iniciar Sessão');
  }

  /** At the lock of a till where salesmen say who they are. */
  async identify(name: RegExp, pin: string): Promise<void> {
    await this.press(name);
    for (const digit of pin) await this.press(new RegExp(`^${digit}$`));
    await this.press('Confirmar');
    await expect(this.text('Código de Acesso:')).toBeHidden();
  }

  /** From the lock of a restaurant's till; this waiter needs no PIN. */
  async goToTables(): Promise<void> {
    await this.press(/Tiago Freitas/);
    await this.press('Ir para Mesas');
  }

  /** Opens the till, and "Vendas", "Devoluções" … in its menu. */
  async openFunction(name: string | RegExp): Promise<void> {
    await this.openSignedIn({}, '/pos/home');
    await this.press('Funções');
    await this.press(name);
  }

  key(name: string | RegExp): Locator {
    return this.page.getByRole('button', { name });
  }

  async press(name: string | RegExp): Promise<void> {
    await this.key(name).click();
  }

  /** On the spot of the last press and without a look, as many do out of habit. */
  async pressAgain(): Promise<void> {
    await this.page.mouse.down();
    await this.page.mouse.up();
  }

  /** Lets time go by, on a clock that was paused, only until this stands there. */
  async passUntil(shown: Locator, step = 20): Promise<void> {
    await expect(async () => {
      await this.page.clock.runFor(step);
      await expect(shown).toBeVisible({ timeout: 1 });
    }).toPass({ intervals: [1] });
  }

  /** Not by the side bar, which locks a till where salesmen identify themselves. */
  async goHome(): Promise<void> {
    await this.page.locator('header').getByRole('button', { name: 'Início' }).click();
  }

  field(placeholder: string): Locator {
    return this.page.getByPlaceholder(placeholder);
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

  async chooseToday(field: string): Promise<void> {
    await this.page.getByLabel(field).click();
    const calendar = this.page.locator('component-date-picker');
    await calendar.locator('.calendar-day-today').click();
    await calendar.getByRole('button', { name: 'Confirmar' }).click();
    await expect(calendar).toBeHidden();
  }

  /** Opens the till and touches the tiles of these products. */
  async sell(total: string, ...products: RegExp[]): Promise<void> {
    await this.openSignedIn();
    await this.press('Ir para Vendas');
    for (const product of products) await this.press(product);
    await expect(this.total).toHaveText(total);
  }

  /** Of the open sale: below its lines or, where a checkout scrolls, beside the way to pay. */
  get total(): Locator {
    const places = 'component-sale-details-pos, component-pay-keys.is-checkout';
    return this.page.locator(places).locator('.tk-figure:visible').first();
  }

  /** A product to touch. */
  tile(name: RegExp): Locator {
    return this.page.locator('component-sale-touch-products').getByRole('button', { name });
  }

  /** The sale's lines, as far as they are drawn. */
  get lines(): Locator {
    return this.page.locator('component-sale-detail-pos');
  }

  /** An order on the kitchen's display. */
  card(number: string): Locator {
    return this.page.locator('component-kds-card').filter({ hasText: `Pedido P/${number}` });
  }

  /** The screen on which a sale is paid. */
  get payment(): Locator {
    return this.page.locator('component-sale-finalize-pos');
  }

  /** On the numpad, which stands in front of everything. */
  async type(number: string): Promise<void> {
    const keypad = this.page.locator('component-keypad').last();
    for (const key of number) {
      await keypad.getByRole('button', { name: key === '.' ? 'Ponto' : key, exact: true }).click();
    }
    await this.press('Guardar');
    await expect(keypad).toBeHidden();
  }

  /** The secret one, which the keypad does not show. */
  async typePin(pin: string): Promise<void> {
    for (const digit of pin) await this.dialog.getByRole('button', { name: digit, exact: true }).click();
    await this.press('Confirmar');
  }

  /** On the payment screen: the first touch takes all that is due, the second asks what was really handed over. */
  async payWith(method: RegExp, amount: string): Promise<void> {
    await this.press(method);
    await this.press(method);
    await this.type(amount);
  }

  /** Up to the next sale. */
  async payInCash(): Promise<void> {
    await this.press(/^Pagar$/);
    await this.press(/^Dinheiro/);
    await this.press('Fechar Conta');
    await this.expectFinished();
    await this.press('Continuar');
  }

  /** Up to the moment when the customer stands before the device, which `waits` shows. */
  async askAtDevice(method: RegExp, waits: Locator): Promise<void> {
    await this.press(/^Pagar$/);
    // Many press everything twice.
    await this.key(method).dblclick();
    await expect(waits).toBeVisible();
  }

  async expectFinished(title: string | RegExp = 'Venda Finalizada com Sucesso!'): Promise<void> {
    await expect(this.text(title)).toBeVisible();
  }

  /** What the cloud service has stored and the devices have taken for everything that tills sent. */
  ledger(company = 'MARE') {
    const sent = this.cloud.requests('sale/new').map(({ body }) => (body as { guid: string }).guid);
    const documents = this.cloud.world
      .company(company)!
      .tables.documents.filter(({ guid }) => sent.includes(guid));
    return {
      sales: new Set(sent).size,
      documents: documents.length,
      received: documents.flatMap(({ payments }) => payments.map(({ amount }) => amount)),
    };
  }

  /** The dialog in front of all else. */
  get dialog(): Locator {
    return this.page.locator('ion-modal').last();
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
