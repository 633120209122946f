import { inject, Injectable } from '@angular/core';
import type { FormField, FormValues } from '../../components/forms/form.model';
import { FormsService } from '../../components/forms/forms.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { type SettingsSection, UserInfoSection } from '../../core/enums';
import { NavService } from '../../core/navigation/nav.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import type { ServerForm } from '../../core/records/server-form.model';
import { PermissionsService } from '../../core/rights/permissions.service';
import { AuthService } from '../../core/session/auth.service';
import { RecordChanges } from '../../core/session/record-changes.service';
import { Settings } from '../../core/session/settings';
import type { SettingsStore } from '../../core/session/settings/setting';
import { SettingsSender } from '../../core/session/settings-sender.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { UnsentDocumentsService } from '../../offline/unsent-documents.service';
import { EDITORS } from './editors.rules';
import type { SettingEditor, SettingEditors } from './setting-editor';
import { decidesOnOfflineSales, startsAnew, watchedFields } from './settings-stores.rules';
import { WorkingModeService } from './working-mode.service';

interface Store {
  /** Before the names of its fields in the user record. */
  prefix: string;
  mayChange: () => boolean;
  refusal: readonly [title: string, text: string];
  get: () => Promise<ServerForm>;
  /** Where the cloud service is asked about a changed field that has no address of its own. */
  endpoint: string;
}

const NOT_THE_COMPANY = [
  'Não tem permissões de configuração',
  'Não tem permissões para editar as configurações da empresa.',
] as const;

/** Where a change comes from: the row or key that was touched, and its tab. */
export interface ChangeOrigin {
  id: string;
  tab: SettingsSection;
}

/** Has operators change settings, in each of the four places where the cloud service keeps them. */
@Injectable({ providedIn: 'root' })
export class SettingsStoresService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly auth = inject(AuthService);
  private readonly changes = inject(RecordChanges);
  private readonly forms = inject(FormsService);
  private readonly loaders = inject(LoadersService);
  private readonly modes = inject(WorkingModeService);
  private readonly nav = inject(NavService);
  private readonly permissions = inject(PermissionsService);
  private readonly record = inject(UserRecordStore);
  private readonly sender = inject(SettingsSender);
  private readonly settings = inject(Settings);
  private readonly unsent = inject(UnsentDocumentsService);

  private readonly stores: Record<SettingsStore, Store> = {
    terminal: {
      prefix: 'terminal__',
      mayChange: () => this.permissions.hasPermissionChangeTerminal(),
      refusal: [
        'Não tem permissões de edição',
        'Não tem permissões para editar as configurações do terminal.',
      ],
      get: () => this.apiRoutes.getUpdateTerminal(this.settings.terminalId),
      endpoint: 'terminal',
    },
    location: {
      prefix: 'location__',
      mayChange: () => this.permissions.hasPermissionChangeLocation(),
      refusal: ['Não tem permissões de configuração', 'Não tem permissões para editar a localização.'],
      get: () => this.apiRoutes.getUpdateLocation(),
      endpoint: 'location/update',
    },
    config: {
      prefix: 'config_system__',
      mayChange: () => this.permissions.hasPermissionChangeConfigSystem(),
      refusal: NOT_THE_COMPANY,
      get: () => this.apiRoutes.getUpdateConfig(),
      endpoint: 'config',
    },
    company: {
      prefix: '',
      mayChange: () => this.permissions.hasPermissionChangeConfigSystem(),
      refusal: NOT_THE_COMPANY,
      get: () => this.apiRoutes.getUpdateCompany(),
      endpoint: 'company',
    },
  };

  /** Lets the operator change a setting. Rejects with `Cancelled` when he changes nothing, or has read why he can't. */
  async edit(origin: ChangeOrigin): Promise<void> {
    const { name, editor } = this.find(origin.id)!;
    await this.refuseWithoutRight(name);
    const { get, endpoint, prefix } = this.stores[name];
    const { title = '', word = title, section = '', help, isOneList } = editor;
    const fieldsNow = () => this.find(origin.id)!.editor.fields.map((field) => this.filled(field, prefix));
    const watched = watchedFields(this.settings)[name];
    let isChanged = false;
    await this.forms.openServerForm({
      title,
      preparing: `Carregar ${word}`,
      reading: 'Carregar Dados',
      saving: 'Guardar Dados',
      sends: 'touched',
      // The session may be weeks old, and a colleague may have changed what it says.
      get: async () => (await Promise.all([get(), this.refresh()]))[0],
      post: async (values) => {
        isChanged = Object.keys(values).length > 0;
        if (!isChanged) return;
        if (isOneList) await this.refresh();
        const rest = isOneList ? fieldsNow().map(({ id, value }) => [id, value]) : [];
        await this.send(name, { ...Object.fromEntries(rest), ...values });
      },
      sections: () => [{ title: section, fields: fieldsNow() }],
      endpoint,
      ...(name === 'terminal' && { pk: this.settings.terminalId, subendpoint: 'update' }),
      onChange: Object.keys(watched),
      onChangeEndpoints: watched,
      onChangeSingle: true,
      ...(help && { extraButton: { helpTexts: [help] } }),
    });
    if (!isChanged) throw new Cancelled();
    await this.follow(name, origin);
  }

  /** Stores values that no form asks for. `action` names the wait and the failure: "Restaurar Endereço IP". */
  async save(name: SettingsStore, values: FormValues, action: string, origin: ChangeOrigin): Promise<void> {
    await this.refuseWithoutRight(name);
    await this.loaders
      .showWhile(`A ${action}...<br>Por Favor Aguarde.`, () => this.send(name, values), {
        noDismiss: true,
      })
      .catch(this.loaders.explain(action));
    await this.follow(name, origin);
  }

  /** A colleague without the right may have taken over the till while the form was open. */
  private async send(name: SettingsStore, values: FormValues): Promise<void> {
    await this.refuseWithoutRight(name);
    const { prefix } = this.stores[name];
    const changed = Object.entries(values).map(([id, value]) => [`${prefix}${id}`, value]);
    await this.modes.refuseHarm(name, Object.fromEntries(changed));
    const send = () => this.sender.send(name, values);
    await (decidesOnOfflineSales(values) ? this.unsent.changeSeries(send) : send());
  }

  private refresh(): Promise<void> {
    return this.auth.refresh(UserInfoSection.settings, { isPressed: true });
  }

  private async follow(name: SettingsStore, { id, tab }: ChangeOrigin): Promise<void> {
    if (startsAnew(name, id, tab)) this.nav.restartHere();
    else await this.changes.tell('settings');
  }

  /** `mayAct`: what the work asks of the operator besides the right to change this store. */
  async refuseWithoutRight(name: SettingsStore, mayAct = true): Promise<void> {
    const { mayChange, refusal } = this.stores[name];
    if (!mayAct || !mayChange()) await this.loaders.refuse(...refusal);
  }

  private find(id: string): { name: SettingsStore; editor: SettingEditor } | null {
    for (const name of Object.keys(this.stores) as SettingsStore[]) {
      const editors: SettingEditors = EDITORS[name](this.settings);
      if (Object.hasOwn(editors, id)) return { name, editor: editors[id]! };
    }
    return null;
  }

  /** What the session works with, unless the editor says otherwise. */
  private filled(field: FormField, prefix: string): FormField {
    const record = this.record.record() as unknown as Record<string, unknown>;
    return { value: record[`${prefix}${field.id}`], ...field };
  }
}
