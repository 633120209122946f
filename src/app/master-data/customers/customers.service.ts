/*
 * Serves the parts of the program that need a customer: picking one from the list, finding one by
 * tax number, and creating, editing or deleting one. The list itself lives in Settings; before it
 * is used, getSyncedCustomers() compares its last id with the cloud service's and offers a
 * refresh. requestCustomerNIF() is the longest path: ask, validate, search the known customers,
 * look the number up, then open the creation form. Forms and deletion go through RecordsService,
 * driven by the customer description. Leaving without a choice is told by a rejection with
 * Cancelled, not by null.
 */
import { inject, Injectable } from '@angular/core';
import type { ListItem } from '../../components/lists/rows/list-item';
import { ListsService } from '../../components/lists/lists.service';
import { NumpadService } from '../../components/numpad/numpad.service';
import type { RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { QueryValues } from '../../core/api-routes/cloud-requests';
import { Cancelled, isCancelled } from '../../core/cancelled';
import { UserInfoSection } from '../../core/enums';
import { escapeHtml, html } from '../../core/formats/markup.rules';
import { recordWith } from '../../core/http/failure.rules';
import { LoadersService } from '../../core/overlays/loaders.service';
import { NetworkService } from '../../core/platform/network.service';
import type { Country, Customer, NifInfo } from '../../core/records/customer.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { AuthService } from '../../core/session/auth.service';
import { Settings } from '../../core/session/settings';
import { isSameId } from '../../core/utils/values.rules';
import { CUSTOMER_QUESTIONS, CUSTOMER_TABS, customerSections } from './customer-form.rules';
import { validateFiscalNumber } from './tax-number.rules';

/** The company's customers: choosing, finding by tax number, creating and editing them. */
@Injectable({ providedIn: 'root' })
export class CustomersService {
  /**
   * Has to stand above the customer field: fields are initialised in order, and that one reads
   * apiRoutes while it is being built.
   */
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly auth = inject(AuthService);
  private readonly settings = inject(Settings);
  private readonly lists = inject(ListsService);
  private readonly loaders = inject(LoadersService);
  private readonly network = inject(NetworkService);
  private readonly numpad = inject(NumpadService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);

  /**
   * Tells RecordsService all that is particular to customers. Some requests, such as
   * getAddCustomer and deleteCustomer, are handed over as bare references, so they have to work
   * without being called on apiRoutes.
   */
  private readonly customer: RecordKind<Customer> = {
    rights: {
      records: 'Clientes',
      newOnes: 'Novos Clientes',
      create: () => this.permissions.hasPermissionNewCustomer(),
      change: () => this.permissions.hasPermissionChangeCustomer(),
      remove: () => this.permissions.hasPermissionDeleteCustomer(),
    },
    tabs: CUSTOMER_TABS,
    sections: customerSections,
    watched: () => CUSTOMER_QUESTIONS,
    create: {
      title: 'Novo Cliente',
      preparing: 'Preparar Ficha de Cliente',
      saving: 'Criar Novo Cliente',
      get: this.apiRoutes.getAddCustomer,
      // The constant saved is declared below the class; that works because it is read only when
      // this function runs, after the module has been evaluated.
      post: async (values) => saved(await this.apiRoutes.addCustomer(values)),
    },
    edit: {
      title: 'Editar Cliente',
      preparing: 'Preparar Ficha de Cliente',
      saving: 'Actualizar Cliente',
      get: this.apiRoutes.getUpdateCustomer,
      post: async (id, values) => saved(await this.apiRoutes.updateCustomer(id, values)),
    },
    remove: {
      ask: {
        title: 'Tem a Certeza que Pretende Apagar?',
        text:
          'Ao confirmar, o cliente será eliminado e não poderá ser recuperado. ' +
          'Caso já tenha criado vendas a este cliente, será dado um erro na operação.',
        color: 'danger',
      },
      action: 'Apagar Cliente',
      send: this.apiRoutes.deleteCustomer,
    },
    tells: (id) => ['customers', id],
  };

  readonly validateFiscalNumber = validateFiscalNumber;

  /** The list of the user record, which the operator may bring up to date first. Rejects only when he doesn't wait for that. */
  async getSyncedCustomers(): Promise<readonly Customer[]> {
    const text = 'A Verificar Lista de Clientes...<br>Por Favor Aguarde.';
    // The list is read from Settings only after this, so a refresh shows in what is returned. If
    // the operator declines or the refresh fails, the old list is given.
    if (await this.loaders.showWhenSlow(text, () => this.isBehind())) await this.offerNewest();
    return this.settings.customers;
  }

  /** Customers were added elsewhere since the till has read their list. */
  async isBehind(): Promise<boolean> {
    if (!this.network.isNetworkConnected) return false;
    // A failed request becomes null, so a cloud service that doesn't answer never blocks the work
    // with the list at hand.
    const last = await this.apiRoutes.getLastCustomersId().catch(() => null);
    // Any differing id counts, not just a higher one: 120 there and 118 here is behind, 120 on
    // both sides is not. After a failure Number(undefined) is NaN, which is not above 0, so the
    // list counts as up to date.
    return Number(last?.id) > 0 && !isSameId(last?.id, this.settings.lastCustomerId);
  }

  /** Has the operator decide whether to wait for them. Rejects when he goes on without waiting any longer. */
  async offerNewest(): Promise<void> {
    const isWanted = await this.loaders.confirmActionAlert(
      'Lista de Clientes por Sincronizar!',
      'A Lista de Clientes não está actualizada e precisa de ser sincronizada.<br><br>Para continuar, clique em Sincronizar.',
      { confirmText: 'Sim, Sincronizar' },
    );
    if (isWanted)
      await this.loaders
        .showWhile('A Sincronizar Lista de Clientes...<br>Por Favor Aguarde.', () =>
          this.loaders.untilTouched(() => this.reload()),
        )
        .catch((error: unknown) => {
          // Passed on so that the caller stops too; swallowed here, getSyncedCustomers() would go
          // on with the old list.
          if (isCancelled(error)) throw error;
          // Other failures are told and end here, so the caller continues with the list it has.
          this.loaders.handleLoadingMessageError('Sincronizar Lista de Clientes', error);
        });
  }

  /** Rejects with `Cancelled` when the operator leaves without a customer, or has read why there is none. */
  async requestCustomerNIF(
    country?: Country | null,
    given?: string | null,
    prefill: QueryValues = {},
  ): Promise<Customer> {
    const isPortugal = this.settings.isPortugal(country);
    // An empty given number is asked for as well, not just null or undefined.
    const number = given || (await this.askNumber(isPortugal));
    // Leaving the number empty skips validation and the search, yet goes on to the lookup, whose
    // answer then has to bring a number.
    if (number) {
      if (!validateFiscalNumber(number, country?.code)) {
        return this.loaders.fail(
          isPortugal ? 'NIF-PT Inválido!' : 'NIF Inválido',
          'Por favor insira um Nº de Contribuinte válido para criar novo cliente.',
          { rawTitle: true },
        );
      }
      // Null means either that no customer has this number or that the operator prefers to create
      // a new one; both go on to the lookup.
      const known = await this.findKnown(number, country);
      if (known) return known;
    }
    const found = await this.lookUp(number);
    if (!found.nif) {
      return this.loaders.fail(
        'NIF Inválido',
        'Por favor insira um Nº de Contribuinte válido para iniciar a criação do cliente.',
        { rawTitle: true },
      );
    }
    // The question is asked only if the lookup has results. A refusal and a lookup without results
    // both fall back to prefill.
    const appliesFound =
      found.has_results &&
      (await this.loaders.confirmActionAlert(
        'NIF Encontrado!',
        'Deseja aplicar os dados encontrados na criação do novo cliente?',
      ));
    // The number comes from the lookup, not from what was typed. The last spread wins: a prefill
    // with its own fiscal_number or country replaces the ones set above it. When the found data is
    // applied, prefill is left out altogether.
    return this.showAddCustomerModal({
      fiscal_number: found.nif,
      ...(country && { fiscal_country: country.id, country: country.id }),
      ...(appliesFound ? registered(found) : prefill),
    });
  }

  /** Gives the customer as it was saved. */
  showAddCustomerModal(query: QueryValues = {}): Promise<Customer> {
    return this.records.create(this.customer, query);
  }

  showUpdateCustomerModal(id: number): Promise<Customer> {
    return this.records.edit(this.customer, id);
  }

  confirmDeleteCustomer(id: number): Promise<true> {
    return this.records.remove(this.customer, id);
  }

  async showSelectCustomerModal(): Promise<Customer> {
    // Kept in a constant, so the choice is searched in the very list that was shown, even if
    // Settings changes meanwhile.
    const customers = await this.getSyncedCustomers();
    // The rows carry customer_name unescaped beside the escaped title, because the pagination
    // orders by that key.
    const { item } = await this.lists.pick({
      title: 'Lista de Clientes',
      searchPlaceholder: 'Pesquise por Nome, Código, ...',
      pagination: { orderBy: 'customer_name', useHeaders: true },
      items: customers.map((customer) => ({
        id: customer.id,
        customer_name: customer.customer_name,
        title: escapeHtml(customer.customer_name),
        subTitle: html`Código: ${customer.code ?? ''} · NIF: ${customer.fiscal_number ?? ''}`,
      })) as ListItem[],
    });
    const chosen = customers.find(({ id }) => isSameId(id, item));
    // The list can end without a match; callers then get a rejection and never an undefined
    // customer.
    if (!chosen) throw new Cancelled();
    return chosen;
  }

  async getCountries(): Promise<readonly Country[]> {
    // The cloud service is asked only if Settings has no countries. If that fails the result is an
    // empty list, not a rejection.
    return this.settings.countries.length
      ? this.settings.countries
      : this.apiRoutes.getCountries().catch(() => []);
  }

  async openCountriesList(): Promise<Country> {
    const countries = await this.getCountries();
    const { item } = await this.lists.pick({
      title: 'Lista de Países',
      pagination: {},
      items: countries.map(({ id, code, country_name }) => ({
        id,
        title: escapeHtml(country_name),
        value: code,
      })),
    });
    // The list gives back an id, so the whole country is found again among those shown.
    const chosen = countries.find(({ id }) => isSameId(id, item));
    if (!chosen) throw new Cancelled();
    return chosen;
  }

  /**
   * Where isPortugal holds, the field starts with finalFiscalNumber from Settings, so confirming
   * at once gives that number. Otherwise it starts empty.
   */
  private async askNumber(isPortugal: boolean): Promise<string> {
    const { fiscal_number } = await this.numpad.open({
      options: [{ field: 'fiscal_number', type: 'text', text: 'Contribuinte' }],
      data: { fiscal_number: isPortugal ? this.settings.finalFiscalNumber : '' },
      formButtonText: 'Continuar',
      // Foreign numbers have letters, and a touch screen no keyboard of its own.
      forceEnableKeyboard: !isPortugal,
    });
    // A number of spaces only becomes an empty text, which requestCustomerNIF() treats as no
    // number.
    return String(fiscal_number ?? '').trim();
  }

  private async findKnown(number: string, country?: Country | null): Promise<Customer | null> {
    // May reject when the operator stops waiting for a refresh, which ends the whole request for a
    // customer.
    const customers = await this.getSyncedCustomers();
    const isPortugal = this.settings.isPortugal(country);
    // Without a given country, the entry for Portugal is taken from the country list, as its id is
    // needed to compare with fiscal_country.
    const taxedIn = country ?? (await this.getCountries()).find((one) => this.settings.isPortugal(one));
    // Number and country both have to match, since two countries may use the same digits. Case
    // doesn't matter: "b12x" finds "B12X". With several matches the first in the list is offered.
    const known = customers.find(
      ({ fiscal_number, fiscal_country }) =>
        fiscal_number?.toUpperCase() === number.toUpperCase() &&
        // Old customers have no country: they are Portuguese.
        (fiscal_country ? isSameId(fiscal_country, taxedIn?.id) : isPortugal),
    );
    if (!known) return null;
    const isWanted = await this.loaders.confirmActionAlert(
      'Cliente com NIF Encontrado!',
      'Já existe um Cliente com este NIF.<br>Pretende usar o Cliente na Venda?',
      { confirmText: 'Sim, Seleccionar Cliente', cancelText: 'Criar Novo Cliente' },
    );
    return isWanted ? known : null;
  }

  /**
   * Gives the data found or rejects with Cancelled, so the caller needs no test for null.
   */
  private async lookUp(number: string): Promise<NifInfo> {
    try {
      const { nif_info } = await this.loaders.showWhile('A Processar NIF...<br>Por favor Aguarde.', () =>
        this.apiRoutes.getNIFData(number),
      );
      if (nif_info) return nif_info;
    } catch (error) {
      this.loaders.handleLoadingMessageError('Processar NIF', error);
    }
    // Reached after a failure, which has been told by then, and after an answer without nif_info.
    // It stands outside the try, or the catch would show the cancellation as an error.
    throw new Cancelled();
  }

  /**
   * Refreshes just the customers' section of the user record, from which Settings then gives the
   * list.
   */
  private reload(): Promise<void> {
    return this.auth.refresh(UserInfoSection.customers, { isPressed: true });
  }
}

/** Sales and documents take him as he came back. */
const saved = (customer: Customer): Customer => recordWith(customer, 'id');

/** The street may come under either name. */
function registered({ name, street, street1 = street, street2, zip_code, zip_locale }: NifInfo): QueryValues {
  // The default works only if street1 is undefined: { street: "Rua A" } gives street1 "Rua A",
  // while an empty street1 stays empty. In the parameter, street has to come before street1, whose
  // default reads it.
  return { customer_name: name, street1, street2, zip_code, zip_locale };
}
