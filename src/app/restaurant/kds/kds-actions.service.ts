/*
 * Carries out what a cook does on a card and gives back the stored sale or null. Ticking a dish
 * goes straight to the orders service; completing, reopening and prioritizing first pass through
 * `isWanted`, which reads the newest copy of the order and asks. Only after a yes does `change`
 * hand over the deed. Errors of reading and storing are shown here and end as null, so callers
 * need not catch them.
 */
import { inject, Injectable } from '@angular/core';
import { KdsOrderStatus } from '../../core/enums';
import { html } from '../../core/formats/markup.rules';
import { type ConfirmOptions, LoadersService } from '../../core/overlays/loaders.service';
import type { KdsOrder, KdsOrderDetail } from '../../core/records/kds-order.model';
import type { PosSale } from '../../core/records/sale.model';
import { KdsOrdersService } from './kds-orders.service';
import { type Deed, isAllDone, type PlacedOrder } from './kds-orders.rules';

const { in_preparation, completed } = KdsOrderStatus;

/** By which cook and waiter call it: "Mesa #3". */
type NamedOrder = PlacedOrder & { title: string };

/**
 * What a cook does with an order. Each gives the sale once it is stored, which may take as long as a waiter stands at
 * the table, or null when nothing was changed.
 */
@Injectable({ providedIn: 'root' })
export class KdsActionsService {
  private readonly loaders = inject(LoadersService);
  private readonly orders = inject(KdsOrdersService);
  /**
   * Shared by the three methods that ask, so an open question about one order holds back those
   * about others too. Ticking a dish ignores it.
   */
  private isAsking = false;

  /**
   * The new status is the opposite of what the card showed, not of what is stored: when another
   * display has completed the dish already, asking for completed again changes nothing.
   */
  toggleLine(shown: PlacedOrder, dish: KdsOrderDetail): Promise<PosSale | null> {
    const status = dish.status === completed ? in_preparation : completed;
    return this.change(shown, { is: 'dish', dish, status });
  }

  async complete(shown: NamedOrder): Promise<PosSale | null> {
    const question = [
      'Confirma Pedido como Concluído?',
      'Ao confirmar irá mudar o estado do pedido e todos os seus items para concluídos.<br>Poderá recuperar o pedido enquanto a venda estiver em curso.',
      { confirmText: 'Marcar como Concluído' },
    ] as const;
    // Dishes are checked before the question, so an order with open ones gets the explanation
    // instead.
    if (!(await this.isWanted(shown, question, (order) => this.isReady(order)))) return null;
    return this.change(shown, { is: 'order', status: completed });
  }

  async reopen(shown: NamedOrder): Promise<PosSale | null> {
    const question = [
      'Confirma Reabertura de Pedido?',
      'Ao confirmar irá mudar o estado do pedido e todos os seus items para modo de preparação.',
      { confirmText: 'Marcar como Aberto', color: 'warning' },
    ] as const;
    // No check of the dishes is needed here, as reopening sets back all but the annulled ones.
    if (!(await this.isWanted(shown, question))) return null;
    return this.change(shown, { is: 'order', status: in_preparation });
  }

  async prioritize(shown: NamedOrder): Promise<PosSale | null> {
    // Settled before asking, so that what is stored is what the text announced, even if another
    // display changes the priority meanwhile.
    const prioritize = !shown.order.prioritize;
    const question = [
      'Confirma Alterar Estado Prioritário?',
      `Ao confirmar, pedido será definido como ${prioritize ? 'Prioritário' : 'Não Prioritário'}`,
      { confirmText: 'Confirmar', color: prioritize ? 'danger' : 'primary' },
    ] as const;
    if (!(await this.isWanted(shown, question))) return null;
    return this.change(shown, { is: 'priority', prioritize });
  }

  /** Asks once, however often the key is pressed, and only about an order that can be changed now. */
  private async isWanted(
    shown: NamedOrder,
    [title, text, options]: readonly [string, string, ConfirmOptions],
    isReady: (order: KdsOrder) => boolean = () => true,
  ): Promise<boolean> {
    if (this.isAsking) return false;
    this.isAsking = true;
    try {
      const order = await this.loaders.showWhenSlow('A Ler Pedido...<br>Por Favor Aguarde.', () =>
        this.orders.newest(shown),
      );
      const name = html`<b>Pedido P/${shown.order.number}, ${shown.title}</b><br />`;
      // The order counts: a missing order stops here silently, and one that is not ready has shown
      // its own notice, so neither gets the question. The await keeps `isAsking` set until the
      // cook has answered.
      return (
        order !== null &&
        isReady(order) &&
        (await this.loaders.confirmActionAlert(title, name + text, options))
      );
    } catch (error) {
      this.loaders.handleLoadingMessageError('Ler Pedido', error);
      return false;
    } finally {
      // Without this, one failed read would hold back every later question.
      this.isAsking = false;
    }
  }

  private isReady(order: KdsOrder): boolean {
    if (isAllDone(order)) return true;
    // Not awaited: the keys work again while this notice is still open.
    void this.loaders.confirmActionAlert(
      'Ainda tem items em preparação!',
      'Para marcar o pedido como concluído, deve marcar todas as linhas como concluídas.',
      { confirmText: 'Ok, Compreendi' },
    );
    return false;
  }

  private async change(shown: PlacedOrder, deed: Deed): Promise<PosSale | null> {
    try {
      // The await is needed here, as a rejection would otherwise pass by the catch below.
      return await this.orders.change(shown, deed);
    } catch (error) {
      this.loaders.handleLoadingMessageError('Actualizar Pedido', error);
      return null;
    }
  }
}
