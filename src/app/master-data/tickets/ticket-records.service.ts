/*
 * Lets the staff edit the access-control records, and create or delete those that allow it, by
 * handing `RecordsService` a description of the kind of record. The public methods pair an action
 * with such a description, which the private methods build anew for each call from form sections,
 * Portuguese texts and the requests of `ApiRoutesService`. What all kinds have in common, the
 * rights and whom a change is told to, comes from `kept`.
 */
import { inject, Injectable } from '@angular/core';
import { keptBy, type RecordChange, type RecordKind } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import type { FormMetadata } from '../../core/records/server-form.model';
import { Settings } from '../../core/session/settings';
import { cardSections, configFields, doorSections, userSections } from './ticket-forms.rules';

/** What a venue with turnstiles keeps of its access control: settings, users, turnstiles and cards. */
@Injectable({ providedIn: 'root' })
export class TicketRecordsService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly records = inject(RecordsService);
  private readonly settings = inject(Settings);

  /**
   * Settings can only be edited: `config` describes neither a creation nor a deletion.
   */
  showUpdateTicketConfigModal(key: Id): Promise<unknown> {
    return this.records.edit(this.config(), key);
  }

  showAddTicketUserModal(): Promise<unknown> {
    return this.records.create(this.user());
  }
  /**
   * A user is named by his PIN, where turnstiles and cards have an id.
   */
  showUpdateTicketUserModal(pin: Id): Promise<unknown> {
    return this.records.edit(this.user(), pin);
  }
  /**
   * Also resolves when the user could not be deleted and was taken out of use instead.
   */
  askDeleteTicketUser(pin: Id): Promise<true> {
    return this.records.remove(this.user(), pin);
  }

  showAddTicketDoorModal(): Promise<unknown> {
    return this.records.create(this.door());
  }
  showUpdateTicketDoorModal(id: Id): Promise<unknown> {
    return this.records.edit(this.door(), id);
  }
  /**
   * Without a fallback: a refusal is shown, and the promise rejects with `Cancelled`.
   */
  askDeleteTicketDoor(id: Id): Promise<true> {
    return this.records.remove(this.door(), id);
  }

  showAddTicketCardModal(): Promise<unknown> {
    return this.records.create(this.card());
  }
  showUpdateTicketCardModal(id: Id): Promise<unknown> {
    return this.records.edit(this.card(), id);
  }
  askDeleteTicketCard(id: Id): Promise<true> {
    return this.records.remove(this.card(), id);
  }

  private config(): RecordKind<unknown> {
    // Shared by the two functions below: `get` fills it and `sections` reads it. It belongs to one
    // call of `config`, so two opened settings don't mix their descriptions.
    let described: FormMetadata = {};
    return {
      ...this.kept('Configurações', 'Novas Configurações'),
      // Reads `described` when it is called, so `get` has to be through by then; before that, each
      // setting would look like a text.
      sections: (instance) => [{ fields: configFields(instance, described) }],
      edit: {
        title: 'Editar Configuração',
        preparing: 'Carregar Configurações',
        saving: 'Actualizar Configurações',
        // Wrapped only to keep the form description on its way through; the reply is passed on as
        // it came. A reply without a form leaves an empty description, hence a text field.
        get: async (key) => {
          const reply = await this.apiRoutes.getUpdateTicketConfig(key);
          described = reply.form ?? {};
          return reply;
        },
        post: this.apiRoutes.updateTicketConfig,
      },
    };
  }

  /**
   * The deletion is wrapped in an arrow that passes the PIN alone, because a second argument of
   * `deleteTicketUser` turns it into taking the user out of use.
   */
  private user(): RecordKind<unknown> {
    const { apiRoutes } = this;
    return {
      ...this.kept('Utilizadores', 'Novos Utilizadores'),
      sections: userSections,
      create: {
        ...creating('Utilizador'),
        get: apiRoutes.getAddTicketUser,
        post: apiRoutes.addTicketUser,
      },
      edit: {
        ...editing('Utilizador'),
        get: apiRoutes.getUpdateTicketUser,
        post: apiRoutes.updateTicketUser,
      },
      remove: {
        ...deleting('Utilizador', (pin) => apiRoutes.deleteTicketUser(pin)),
        otherwise: {
          ask: {
            title: 'Não foi possível apagar o Utilizador',
            text: 'Não foi possível apagar o Utilizador, contudo poderá desactivá-lo.<br>Desactivar o Utilizador fará com que este não seja mostrado nem possa ser usado em vendas.',
          },
          action: 'Apagar Utilizador',
          doing: 'A Desactivar Utilizador',
          // The same request as the deletion, but with `true` the user stays on record as
          // disabled.
          send: (pin) => apiRoutes.deleteTicketUser(pin, true, 'Utilizador Desactivado'),
          refusal: 'Não foi possível apagar o Utilizador.',
        },
      },
    };
  }

  /**
   * The requests are handed over as bare functions, so they have to work without the service as
   * their `this`.
   */
  private door(): RecordKind<unknown> {
    const { apiRoutes } = this;
    return {
      ...this.kept('Torniquetes', 'Novos Torniquetes'),
      sections: doorSections,
      create: {
        ...creating('Torniquete'),
        get: apiRoutes.getAddTicketDoor,
        post: apiRoutes.addTicketDoor,
      },
      edit: {
        ...editing('Torniquete'),
        get: apiRoutes.getUpdateTicketDoor,
        post: apiRoutes.updateTicketDoor,
      },
      remove: deleting('Torniquete', apiRoutes.deleteTicketDoor),
    };
  }

  private card(): RecordKind<unknown> {
    const { apiRoutes } = this;
    return {
      ...this.kept('Cartões', 'Novos Cartões'),
      sections: cardSections,
      create: { ...creating('Cartão'), get: apiRoutes.getAddTicketCard, post: apiRoutes.addTicketCard },
      edit: {
        ...editing('Cartão'),
        get: apiRoutes.getUpdateTicketCard,
        post: apiRoutes.updateTicketCard,
      },
      remove: deleting('Cartão', apiRoutes.deleteTicketCard),
    };
  }

  /** No right names these records: they are the staff's. */
  private kept(records: string, newOnes: string): Pick<RecordKind<unknown>, 'rights' | 'tells'> {
    // Passed as a function, so `isStaff` is read when the right is asked for and not when the
    // description is built.
    return {
      rights: keptBy(() => this.settings.isStaff, records, newOnes),
      // One name for all four kinds: whoever listens to 'tickets' hears of a changed card as well
      // as of a changed user.
      tells: () => ['tickets'],
    };
  }
}

/**
 * The texts of these three helpers use masculine forms such as 'Novo', 'do' and 'eliminado', so
 * `name` has to be a masculine singular: 'Torniquete' gives 'Novo Torniquete'.
 */
const creating = (name: string) => ({
  title: `Novo ${name}`,
  preparing: `Preparar Dados do ${name}`,
  saving: `Criar Novo ${name}`,
});

const editing = (name: string) => ({
  title: `Editar ${name}`,
  preparing: `Preparar Ficha do ${name}`,
  saving: `Actualizar ${name}`,
});

/**
 * `ask` is the question before `send`, and `refusal` what is shown when the deletion is turned
 * down. A kind with a fallback adds `otherwise` to the result, as `user` does.
 */
const deleting = (name: string, send: RecordChange['send']): RecordChange => ({
  ask: { title: `Ao confirmar, o ${name} será eliminado e não poderá ser recuperado.` },
  action: `Apagar ${name}`,
  doing: `A Eliminar ${name}`,
  send,
  refusal: { title: `Erro ao apagar o ${name}`, text: `Não foi possível apagar o ${name}` },
});
