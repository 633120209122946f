/*
 * Puts a customer or a bare tax number on a sale, and takes it off again. The paths that change
 * the party meet in `updateCustomer`, which checks the operator's right where the customer differs
 * and writes the party fields through `SaleService`; pickers, numpad and questions only decide
 * what it is given. `takeFiscalNumber` works on a screen instead of a sale: it stores the typed
 * number under the final customer first, and looks for a known customer with that number
 * meanwhile.
 */
import { inject, Injectable } from '@angular/core';
import { SelectorsService } from '../../components/pickers/selectors.service';
import { NumpadService } from '../../components/numpad/numpad.service';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { SaleAction } from '../../core/enums';
import type { DialogHandle } from '../../core/overlays/dialogs.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { PlatformService } from '../../core/platform/platform.service';
import type { Customer } from '../../core/records/customer.model';
import type { PosSale } from '../../core/records/sale.model';
import { Settings } from '../../core/session/settings';
import { findByField, isSameId } from '../../core/utils/values.rules';
import { CustomersService } from '../../master-data/customers/customers.service';
import { SaleActionsService } from '../../sale/actions/sale-actions.service';
import { SaleRightsService } from '../../sale/sale-rights.service';
import { SaleService } from '../../sale/sale.service';

const FINAL_CUSTOMER = 'Consumidor Final';

type SaleCustomer = Pick<Customer, 'id' | 'customer_name' | 'fiscal_number'>;

/** The sale that a page or the payment screen shows. */
interface SaleOnScreen {
  /**
   * A getter, because the sale on the screen can be replaced between two awaits.
   */
  readonly sale: () => PosSale | null;
  /**
   * The action is given its sale by the screen, so a caller need not pass one that it has held
   * across an await.
   */
  change(action: (sale: PosSale) => Promise<PosSale>): Promise<void>;
}

interface NewCustomer {
  fiscalNumber?: string | null;
  /** Known values, also `country`: a country's id. */
  data?: Record<string, string | number | null | undefined>;
  /**
   * Left out, the operator is asked.
   */
  kind?: 'pt' | 'others';
}

/**
 * Whom a sale is for. Each operation gives the stored sale, and rejects with `Cancelled` when the operator steps back
 * or has read why nothing was stored.
 */
@Injectable({ providedIn: 'root' })
export class SaleCustomersService {
  private readonly actions = inject(SaleActionsService);
  private readonly settings = inject(Settings);
  private readonly customers = inject(CustomersService);
  private readonly loaders = inject(LoadersService);
  private readonly numpad = inject(NumpadService);
  private readonly platform = inject(PlatformService);
  private readonly rights = inject(SaleRightsService);
  private readonly saleService = inject(SaleService);
  private readonly selectors = inject(SelectorsService);

  /** The chosen customer's price line is offered too. */
  async selectCustomerModal(sale: PosSale): Promise<PosSale> {
    // Checked before the picker opens, so that nobody searches for a customer he may not set.
    await this.rights.checkMayChangeCustomer(sale);
    const customer = await this.customers.showSelectCustomerModal();
    // The price line is applied to the sale that `updateCustomer` gives back, not to the older
    // `sale`.
    return this.actions.applyPosSaleCustomerPriceLine(await this.updateCustomer(sale, customer), customer);
  }

  async addCustomerModal(sale: PosSale, customer: NewCustomer = {}): Promise<PosSale> {
    await this.rights.checkMayChangeCustomer(sale);
    return this.updateCustomer(sale, await this.newCustomer(customer));
  }

  /** Finds or creates a customer, for no sale yet. */
  async newCustomer({ fiscalNumber, data = {}, kind }: NewCustomer = {}): Promise<Customer> {
    const chosen =
      kind ??
      (await this.selectors.openSelectOptionModal([
        { value: 'pt' as const, text: 'NIF Português', icon: 'location-outline' },
        { value: 'others' as const, text: 'NIF Estrangeiro', icon: 'earth-outline' },
      ]));
    // A `country` id known to the settings is used whatever the kind, and the list stays closed.
    // Without one, 'others' opens the list and 'pt' passes null on.
    const given = findByField(this.settings.countries, 'id', data['country']);
    const country = given ?? (chosen === 'others' ? await this.customers.openCountriesList() : null);
    return this.customers.requestCustomerNIF(country, fiscalNumber, data);
  }

  async editCustomerModal(sale: PosSale): Promise<PosSale> {
    // Without a party there is no record to edit, which counts as stepping back.
    if (!sale.party_id) throw new Cancelled();
    // When the edited customer is the sale's own, `updateCustomer` asks for no right to change
    // him.
    return this.updateCustomer(sale, await this.customers.showUpdateCustomerModal(sale.party_id));
  }

  /**
   * For the final consumer who wants his number on the document. Whoever is known by it is offered, unless the operator
   * has gone on meanwhile: the next customer's sale may stand there by then.
   */
  async takeFiscalNumber(screen: SaleOnScreen, preset = ''): Promise<void> {
    // An empty preset opens the numpad too, hence `||` and not `??`.
    const number = preset || (await this.askFiscalNumber());
    // Only null leads to the foreign number. An emptied field gives '' and goes on to the
    // validation.
    if (number === null) return screen.change((sale) => this.addCustomerModal(sale, { kind: 'others' }));
    if (!this.customers.validateFiscalNumber(number))
      return this.loaders.fail('NIF-PT Inválido!', 'Por favor insira um Nº de Contribuinte válido.', {
        rawTitle: true,
      });
    // Before anything else is waited for: the next touch may be the one that pays.
    const stored = screen.change((sale) =>
      this.updateCustomer(sale, {
        id: this.settings.finalCustomerId,
        fiscal_number: number,
        customer_name: FINAL_CUSTOMER,
      }),
    );
    const sale = screen.sale();
    // Without a sale, or without the right to change its customer, the search is left out; the
    // typed number is stored all the same.
    const known = sale && this.rights.mayChangeCustomer(sale) && (await this.findKnown(number, stored));
    // Needed on both paths: where the search was left out nothing else has waited for the store,
    // and where `findKnown` has caught its failure, the caller still learns of it here.
    await stored;
    // A second change, on the sale that the screen holds by now: the known customer takes the
    // place of the final one stored above.
    if (known)
      await screen.change(async (open) =>
        this.actions.applyPosSaleCustomerPriceLine(await this.updateCustomer(open, known), known),
      );
  }

  /** The customer whom the operator wants on the sale. His touches count as soon as he has typed the number. */
  private async findKnown(number: string, stored: Promise<void>): Promise<Customer | undefined> {
    try {
      const look = async () => {
        // With `locationPosMultiStationOffline` set nobody asks whether the list is behind, and
        // the customers at hand are searched as they are.
        const isBehind = !this.settings.locationPosMultiStationOffline && (await this.customers.isBehind());
        // Keeps the offer from coming up before the typed number is stored, since accepting it
        // changes the same sale again.
        await stored;
        return isBehind;
      };
      const isBehind = await this.loaders.tellWhenSlow('A Pesquisar NIF...', 'Por Favor Aguarde.', () =>
        this.loaders.untilTouched(look),
      );
      // Has to come before the search, which looks among the customers that the settings hold.
      if (isBehind) await this.customers.offerNewest();
      const known = this.settings.getCustomerByFiscalNumber(number);
      // The final customer is no find: the sale carries him already.
      if (!known || this.isFinal(known.id)) return undefined;
      const isWanted = await this.loaders.confirmActionAlert(
        'Cliente com NIF Encontrado!',
        'Já existe um Cliente com este NIF.<br>Pretende usar o Cliente na Venda?',
        { confirmText: 'Sim, Seleccionar Cliente' },
      );
      return isWanted ? known : undefined;
    } catch (error) {
      // However the search ends, the typed number is not taken back here.
      return dropCancelled(error);
    }
  }

  clearCustomer(sale: PosSale): Promise<PosSale> {
    return this.updateCustomer(sale, {
      id: this.settings.finalCustomerId,
      fiscal_number: this.settings.finalFiscalNumber,
      customer_name: FINAL_CUSTOMER,
    });
  }

  async confirmDeleteFiscalNumber(sale: PosSale, noConfirm = false): Promise<PosSale> {
    const isSure =
      noConfirm ||
      (await this.loaders.confirmActionAlert(
        'Confirma Limpar NIF?',
        'Ao confirmar, o cliente e o nif serão restaurados para consumidor final.',
      ));
    // A "no" rejects, so the caller can't mistake an unchanged sale for a cleared one.
    if (!isSure) throw new Cancelled();
    return this.clearCustomer(sale);
  }

  async updateCustomer(sale: PosSale, { id, customer_name, fiscal_number }: SaleCustomer): Promise<PosSale> {
    // A customer without an id changes nothing: no right is checked and nothing is stored.
    if (!id) return sale;
    // Compared by id alone. A sale that stands on the final customer can take 123456789 as its
    // number without this check, because its party stays the same.
    if (!isSameId(id, sale.party_id)) await this.rights.checkMayChangeCustomer(sale);
    // The final customer keeps his fixed name whatever name comes in, and a missing number is
    // stored as ''.
    const party = {
      party_id: id,
      party_name: this.isFinal(id) ? FINAL_CUSTOMER : customer_name,
      party_fiscal_number: fiscal_number ?? '',
    };
    // The party is laid over the version that `changePosSale` hands in, so changes made since
    // `sale` was read are not overwritten by it.
    return this.saleService.changePosSale(sale, (newest) => ({ ...newest, ...party }), SaleAction.set_nif);
  }

  private isFinal(id: number): boolean {
    return isSameId(id, this.settings.finalCustomerId);
  }

  /** Null when the operator wants a foreign number instead. */
  private async askFiscalNumber(): Promise<string | null> {
    // Closing the dialog from its button ends in the `catch` below, as stepping back does. This
    // flag tells the two apart.
    let isForeign = false;
    const leave = (dialog: DialogHandle) => {
      isForeign = true;
      void dialog.close();
    };
    try {
      const { party_fiscal_number } = await this.numpad.open({
        options: [
          {
            field: 'party_fiscal_number',
            type: 'text',
            text: this.platform.isWeb ? 'Contribuinte' : 'NIF',
          },
        ],
        data: { party_fiscal_number: this.settings.finalFiscalNumber },
        useButton: true,
        buttonText: 'PT',
        buttonIcon: 'earth-outline',
        buttonClick: leave,
      });
      return String(party_fiscal_number ?? '').trim();
    } catch (error) {
      if (isForeign) return null;
      throw error;
    }
  }
}
