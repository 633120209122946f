import { inject, Injectable } from '@angular/core';
import { FormsService, type ServerFormRequest } from '../../components/forms/forms.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { Cancelled, dropCancelled } from '../../core/cancelled';
import { HandlersService } from '../../core/events/handlers.service';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { LoadersService } from '../../core/overlays/loaders.service';
import { fieldsOf } from '../form-field.rules';
import { RecordListsService } from '../record-lists.service';

/**
 * Edits what a menu product offers: its levels, and the products to choose from on each. Every change is told on
 * `productsSubject`, so that the till sells the menu as it is now.
 */
@Injectable({ providedIn: 'root' })
export class MenuEditorService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly forms = inject(FormsService);
  private readonly handlers = inject(HandlersService);
  private readonly loaders = inject(LoadersService);
  private readonly recordLists = inject(RecordListsService);
  private readonly renders = inject(RendersService);

  selectMenuLevels(product: Id): Promise<void> {
    return this.recordLists.edit({
      title: 'Lista de Níveis do Menu',
      reading: 'Editar Níveis de Menu',
      read: () => this.apiRoutes.getProductMenuLevels(product),
      header: { title: 'Níveis do Menu', subTitle: 'Ordem' },
      empty: 'Não foram encontrados níveis do menu.',
      row: ({ description, sequence_number, is_optional }) => ({
        title: html`${description}`,
        value: sequence_number,
        delete: true,
        ...(is_optional && { badge: 'Opcional', badgeColor: 'dark' }),
      }),
      addText: 'Adicionar Nível de Menu',
      add: () => this.addLevel(product),
      open: ({ id }) => this.changeLevel(product, id),
      remove: ({ id }) =>
        this.remove(product, 'Nível de Menu', 'o Nível de Menu será removido de forma permanente.', () =>
          this.apiRoutes.deleteProductMenuLevel(product, id),
        ),
    });
  }

  private addLevel(product: Id): Promise<void> {
    return this.openForm(product, {
      ...LEVEL_FORM,
      title: 'Novo Nível de Menu',
      saving: 'Criar Novo Nível de Menu',
      get: () => this.apiRoutes.getAddProductMenuLevel(product),
      post: (values) => this.apiRoutes.addProductMenuLevel(product, values),
    });
  }

  private async changeLevel(product: Id, level: Id): Promise<void> {
    let showsItems = false;
    await this.openForm(product, {
      ...LEVEL_FORM,
      title: 'Editar Nível de Menu',
      saving: 'Actualizar Nível de Menu',
      pk: level,
      extraButton: { text: 'Ver Items do Nível de Menu', color: 'primary' },
      extraButtonClick: (_form, dialog) => {
        showsItems = true;
        void dialog.close();
      },
      get: () => this.apiRoutes.getUpdateProductMenuLevel(product, level),
      post: (values) => this.apiRoutes.updateProductMenuLevel(product, level, values),
    });
    if (showsItems) await this.selectMenuItems(product, level);
  }

  private selectMenuItems(product: Id, level: Id): Promise<void> {
    return this.recordLists.edit({
      title: 'Lista de Items do Menu',
      reading: 'Editar Níveis de Menu',
      read: () => this.apiRoutes.getProductMenuItems(product, level),
      header: { title: 'Produto', subTitle: 'Adiciona' },
      empty: 'Não foram encontrados Items no Menu.',
      row: ({ product_description, add_to_price }) => ({
        title: html`${product_description}`,
        value: add_to_price ? this.renders.renderFormatCurrency(add_to_price) : '',
        delete: true,
      }),
      addText: 'Adicionar Item ao Nível de Menu',
      add: () =>
        this.openForm(product, {
          ...ITEM_FORM,
          title: 'Novo Item do Menu',
          saving: 'Criar Novo Item do Menu',
          get: () => this.apiRoutes.getAddProductMenuItem(product, level),
          post: (values) => this.apiRoutes.addProductMenuItem(product, level, values),
        }),
      open: ({ id }) =>
        this.openForm(product, {
          ...ITEM_FORM,
          title: 'Editar Item do Menu',
          saving: 'Actualizar Item do Menu',
          pk: id,
          get: () => this.apiRoutes.getUpdateProductMenuItem(product, level, id),
          post: (values) => this.apiRoutes.updateProductMenuItem(product, level, id, values),
        }),
      remove: ({ id }) =>
        this.remove(product, 'Item do Menu', 'o Item será removido do Menu de forma permanente.', () =>
          this.apiRoutes.deleteProductMenuItem(product, level, id),
        ),
    });
  }

  private async openForm(product: Id, form: ServerFormRequest<unknown>): Promise<void> {
    const saved = this.forms.openServerForm(form).then(() => this.tell(product));
    await saved.catch(dropCancelled);
  }

  private async remove(
    product: Id,
    name: string,
    what: string,
    request: () => Promise<unknown>,
  ): Promise<void> {
    if (!(await this.loaders.confirmActionAlert('Confirma Remover?', `Ao confirmar, ${what}`)))
      throw new Cancelled();
    await this.loaders
      .showWhile(`A Apagar ${name}...<br>Por Favor Aguarde`, request)
      .catch(this.loaders.explain(`Apagar ${name}`));
    this.tell(product);
  }

  private tell(product: Id): void {
    this.handlers.productsSubject.next(Number(product));
  }
}

const GENERAL = 'Informação Geral';

const LEVEL_FORM: Pick<ServerFormRequest<unknown>, 'preparing' | 'sections'> = {
  preparing: 'Preparar Nível de Menu',
  sections: (instance) => {
    const field = fieldsOf(instance);
    return [
      {
        title: GENERAL,
        fields: [
          field('text', 'description'),
          field('number', 'sequence_number'),
          field('checkbox', 'is_optional'),
        ],
      },
    ];
  },
};

const ITEM_FORM: typeof LEVEL_FORM = {
  preparing: 'Preparar Item do Menu',
  sections: (instance) => {
    const field = fieldsOf(instance);
    return [
      {
        title: GENERAL,
        fields: [
          field('select', 'product'),
          field('number', 'add_to_price', { value: instance['add_to_price'] || 0 }),
        ],
      },
    ];
  },
};
