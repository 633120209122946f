/*
 * Sends lines that were already ordered to the kitchen printers again, either a single one or a
 * whole order group. Both entries drop what does not apply, then check the right to reprint, and
 * meet in `reprint`, which splits the lines by section and reports the outcome. A group also needs
 * the operator's confirmation. The open sale is read from shared state and is not changed here.
 */
import { inject, Injectable } from '@angular/core';
import { html } from '../../core/formats/markup.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { SaleDetail } from '../../core/records/sale.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { isSameId } from '../../core/utils/values.rules';
import { KitchenPrintingService } from '../../sale/kitchen/kitchen-printing.service';
import { OpenSale } from '../open-sale/open-sale';
import { linesBySection } from './reprint.rules';

/** Prints once more what the kitchen was sent. */
@Injectable()
export class ReprintService {
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly printing = inject(KitchenPrintingService);
  private readonly state = inject(OpenSale);

  async onDetailOrderReprint(line: SaleDetail): Promise<void> {
    // The line is checked first, so one that was never ordered ends silently, without the alert
    // about missing rights.
    if (!line.order || !(await this.mayReprint())) return;
    await this.reprint([line], 'Ups! Ocorreu um erro ao imprimir o pedido!');
  }

  async onOrderGroupReprint(group: number | string | undefined): Promise<void> {
    // Without an open sale this is an empty list. Lines of the group that still wait to be ordered
    // are left out.
    const lines = (this.state.sale()?.details ?? []).filter(
      (line) => line.order && isSameId(line.order_group_id, group),
    );
    // A missing group gives NaN and fails the comparison just as 0 does, so neither counts as a
    // group and nothing is asked.
    if (!(Number(group) > 0) || !(await this.mayReprint())) return;
    // `||` also replaces an empty description, not only a missing one.
    const name = lines[0]?.order_group_description || '-- Sem Nome --';
    const isConfirmed = await this.loaders.confirmActionAlert(
      html`Confirma Re-Impressão do Grupo ${name}?`,
      'Ao confirmar, serão re-impressas todas as linhas do grupo nas respectivas secções de pedidos',
      { confirmText: 'Sim, Re-Imprimir' },
    );
    if (isConfirmed) await this.reprint(lines, 'Ups! Ocorreu um erro ao re-imprimir os pedidos!');
  }

  private async reprint(lines: readonly SaleDetail[], failed: string): Promise<void> {
    // Read again because rights and confirmation were awaited before; by now the sale may be
    // closed, and then nothing is printed.
    const sale = this.state.sale();
    if (!sale) return;
    try {
      // A falsy answer shows neither message; only a thrown error leads to the text in `failed`.
      // Menus are printed as their dishes, each under its own section.
      if (await this.printing.printSaleOrders(sale, linesBySection(lines)))
        this.loaders.showSuccessMessage('Pedido de Re-Impressão efectuado com sucesso!');
    } catch {
      this.loaders.showErrorMessage(failed);
    }
  }

  /**
   * Explains a missing right itself and waits for that alert, so callers only have to stop on
   * `false`.
   */
  private async mayReprint(): Promise<boolean> {
    if (this.permissions.hasPermissionPosAllowOrderReprint()) return true;
    await this.loaders.showAlert(
      'Não Pode Re-Imprimir Itens!',
      'O seu nível de acesso não permite re-imprimir itens.<br>Para mais informação por favor contacte a gerência e tente novamente.',
    );
    return false;
  }
}
