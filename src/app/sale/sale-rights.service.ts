import { inject, Injectable } from '@angular/core';
import { Cancelled } from '../core/cancelled';
import { html } from '../core/formats/markup.rules';
import { LoadersService } from '../core/overlays/loaders.service';
import type { PosSale } from '../core/records/sale.model';
import { PermissionsService } from '../core/rights/permissions.service';
import { Settings } from '../core/session/settings';
import { isSameId } from '../core/utils/values.rules';
import { ActiveSalesmanService } from '../salesman/active-salesman.service';
import { salesmanWords } from '../salesman/salesman.rules';
import { canFinalizeWithFinalCustomer } from './document/document-nature.rules';

const CONTACT = '<br>Para mais informação por favor contacte a gerência e tente novamente.';

/**
 * May the person at the till do this with an open sale? Ask where the sale is changed, not at the key that leads there,
 * so that no other way leads round a refusal. Each `check…` rejects with `Cancelled` after the operator has read why not.
 */
@Injectable({ providedIn: 'root' })
export class SaleRightsService {
  private readonly activeSalesman = inject(ActiveSalesmanService);
  private readonly loaders = inject(LoadersService);
  private readonly permissions = inject(PermissionsService);
  private readonly settings = inject(Settings);

  /** The table of a colleague is his: nobody else enters, empties, moves or divides it. */
  async checkOwner(sale: PosSale): Promise<void> {
    if (this.mayEnter(sale)) return;
    const { many } = salesmanWords(this.settings.terminalPosLayoutModeIsRestaurant);
    const changes = await this.loaders.confirmActionAlert(
      html`Esta Mesa pertence ao "${sale._salesman}"`,
      `Não tem permissões para aceder a mesas de outros ${many.toLowerCase()}.`,
      { confirmText: 'Mudar de Vendedor' },
    );
    if (changes) await this.activeSalesman.clearActiveSalesman();
    throw new Cancelled();
  }

  mayEnter({ salesman }: PosSale): boolean {
    const { isPosBillingSystemTables, activeSalesmanId } = this.settings;
    const isOthers = salesman && activeSalesmanId && !isSameId(salesman, activeSalesmanId);
    return (
      !isPosBillingSystemTables || !isOthers || this.permissions.hasPermissionPosAllowAccessOthersTables()
    );
  }

  async checkMayCloseAccounts(sale: PosSale): Promise<void> {
    // Nobody pays for what the staff consumes.
    if (!this.settings.terminalPosTakesPayments && !sale.is_internal_consumption)
      return this.loaders.refuse(
        'Não Pode Fechar Contas!',
        'Este terminal só regista pedidos. Por favor feche a conta noutro terminal.',
      );
    if (this.permissions.hasPermissionPosAllowCloseAccounts()) return;
    return this.loaders.refuse(
      'Não Pode Fechar Contas!',
      `O seu nível de acesso não permite fecho de contas.${CONTACT}`,
    );
  }

  /** A document on credit closes what was sold without any money. The document of an empty sale is anybody's choice. */
  async checkMayChangeDocument(sale: PosSale): Promise<void> {
    if (!sale.details.length || this.permissions.hasPermissionPosChangeDocumentWithLines()) return;
    return this.loaders.refuse(
      'Não pode Alterar o Documento!',
      `Não pode alterar o documento com artigos já lançados.${CONTACT}`,
    );
  }

  /** Whoever gets a sale may get its prices, and its debts, too. */
  async checkMayChangeCustomer(sale: PosSale): Promise<void> {
    if (this.mayChangeCustomer(sale)) return;
    return this.loaders.refuse(
      'Não pode Alterar o Cliente!',
      `Não pode alterar o cliente com artigos já lançados.${CONTACT}`,
    );
  }

  /** A document that has to name its customer, and doesn't yet, may always get one: it couldn't be closed. */
  mayChangeCustomer(sale: PosSale): boolean {
    const isFinal = isSameId(sale.party_id, this.settings.finalCustomerId);
    const lacksName = !sale.party_id || (isFinal && !canFinalizeWithFinalCustomer(sale));
    return !sale.details.length || lacksName || this.permissions.hasPermissionPosChangeCustomerWithLines();
  }
}
