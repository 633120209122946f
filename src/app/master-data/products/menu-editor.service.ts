/*
 * Describes two nested record lists, the levels of a menu and the items on one level, and hands
 * them to the shared record manager to run. The entry point takes a product id, and the level
 * description opens the item description for the level that was picked. Both share one set of
 * rights and build their requests as closures over the ids, so nothing about the current product
 * is stored in the service. A change in either list is reported against the product itself.
 */
import { inject, Injectable } from '@angular/core';
import type { FormSection, FormValues } from '../../components/forms/form.model';
import { listedUnder, type RecordKind, type RecordRights } from '../../components/records/record-kind';
import { RecordsService } from '../../components/records/records.service';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import type { Id } from '../../core/api-routes/cloud-requests';
import { html } from '../../core/formats/markup.rules';
import { RendersService } from '../../core/formats/renders.service';
import { PermissionsService } from '../../core/rights/permissions.service';
import { fieldsOf } from '../form-field.rules';

/** Edits what a menu product offers: its levels, and the products to choose from on each. */
@Injectable({ providedIn: 'root' })
export class MenuEditorService {
  private readonly apiRoutes = inject(ApiRoutesService);
  private readonly permissions = inject(PermissionsService);
  private readonly records = inject(RecordsService);
  private readonly renders = inject(RendersService);

  /**
   * Kept as a function so that the right is looked up when it is asked for, not once when this
   * root service is built. It has to stand above the rights below, because field initialisers run
   * in order and those copy the reference.
   */
  private readonly mayChange = () => this.permissions.hasPermissionChangeProduct();
  /** Everybody may look at a menu, but it is part of a product. */
  private readonly rights: RecordRights = {
    records: 'Menus',
    newOnes: 'Menus',
    create: this.mayChange,
    change: this.mayChange,
    remove: this.mayChange,
  };

  /**
   * The promise is the record manager's own, so a caller that awaits it also gets its rejection.
   */
  selectMenuLevels(product: Id): Promise<void> {
    return this.records.manage(this.levelsOf(product));
  }

  /**
   * The callbacks below receive only a level id, or values with it; the product comes from this
   * call's argument. Two editors opened for different products therefore can't mix up their
   * requests.
   */
  private levelsOf(product: Id): RecordKind<unknown> {
    const { apiRoutes } = this;
    return {
      rights: this.rights,
      sections: levelSections,
      list: {
        title: 'Lista de Níveis do Menu',
        reading: 'Editar Níveis de Menu',
        // A function rather than a ready list, so calling it again fetches the levels anew. A
        // level that isn't optional spreads in nothing and gets no badge.
        rows: async () =>
          listedUnder(
            { title: 'Níveis do Menu', subTitle: 'Ordem' },
            'Não foram encontrados níveis do menu.',
            (await apiRoutes.getProductMenuLevels(product)).results,
            ({ description, sequence_number, is_optional }) => ({
              title: html`${description}`,
              value: sequence_number,
              ...(is_optional && { badge: 'Opcional', badgeColor: 'dark' }),
            }),
          ),
        addText: 'Adicionar Nível de Menu',
      },
      create: {
        title: 'Novo Nível de Menu',
        preparing: 'Preparar Nível de Menu',
        saving: 'Criar Novo Nível de Menu',
        // Creating needs no level id, as the level doesn't exist yet. The edit requests further
        // down take it as their first argument.
        get: () => apiRoutes.getAddProductMenuLevel(product),
        post: (values) => apiRoutes.addProductMenuLevel(product, values),
      },
      edit: {
        title: 'Editar Nível de Menu',
        preparing: 'Preparar Nível de Menu',
        saving: 'Actualizar Nível de Menu',
        get: (level) => apiRoutes.getUpdateProductMenuLevel(product, level),
        post: (level, values) => apiRoutes.updateProductMenuLevel(product, level, values),
      },
      leadsTo: {
        text: 'Ver Items do Nível de Menu',
        // Needs the level id as well as the product, because item requests are addressed by both.
        // The item list has no further step of its own, so the nesting ends there.
        open: (level) => this.records.manage(this.itemsOf(product, level)),
      },
      remove: {
        ask: {
          title: 'Confirma Remover?',
          text: 'Ao confirmar, o Nível de Menu será removido de forma permanente.',
        },
        action: 'Apagar Nível de Menu',
        send: (level) => apiRoutes.deleteProductMenuLevel(product, level),
      },
      // Names the product, not the level, since a level is part of a product and whoever listens
      // for product changes has to hear of it.
      tells: () => ['products', product],
    };
  }

  /**
   * Built afresh for the level that was opened. Its callbacks add the item id as a third key, so
   * an item is reached by product, level and item together.
   */
  private itemsOf(product: Id, level: Id): RecordKind<unknown> {
    const { apiRoutes, renders } = this;
    return {
      rights: this.rights,
      sections: itemSections,
      list: {
        title: 'Lista de Items do Menu',
        reading: 'Editar Níveis de Menu',
        // A surcharge of 0 or none gives an empty value instead of a formatted zero, so only items
        // that change the price show an amount.
        rows: async () =>
          listedUnder(
            { title: 'Produto', subTitle: 'Adiciona' },
            'Não foram encontrados Items no Menu.',
            (await apiRoutes.getProductMenuItems(product, level)).results,
            ({ product_description, add_to_price }) => ({
              title: html`${product_description}`,
              value: add_to_price ? renders.renderFormatCurrency(add_to_price) : '',
            }),
          ),
        addText: 'Adicionar Item ao Nível de Menu',
      },
      create: {
        title: 'Novo Item do Menu',
        preparing: 'Preparar Item do Menu',
        saving: 'Criar Novo Item do Menu',
        get: () => apiRoutes.getAddProductMenuItem(product, level),
        post: (values) => apiRoutes.addProductMenuItem(product, level, values),
      },
      edit: {
        title: 'Editar Item do Menu',
        preparing: 'Preparar Item do Menu',
        saving: 'Actualizar Item do Menu',
        get: (item) => apiRoutes.getUpdateProductMenuItem(product, level, item),
        post: (item, values) => apiRoutes.updateProductMenuItem(product, level, item, values),
      },
      remove: {
        ask: {
          title: 'Confirma Remover?',
          text: 'Ao confirmar, o Item será removido do Menu de forma permanente.',
        },
        action: 'Apagar Item do Menu',
        send: (item) => apiRoutes.deleteProductMenuItem(product, level, item),
      },
      // The same pair as for a level: an item added to level 5 of product 12 is told as a change
      // of product 12.
      tells: () => ['products', product],
    };
  }
}

const GENERAL = 'Informação Geral';

/**
 * Receives the form's values and binds them once, so the fields need only a type and a name. The
 * names are the keys the values are read by.
 */
function levelSections(instance: FormValues): FormSection[] {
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
}

function itemSections(instance: FormValues): FormSection[] {
  const field = fieldsOf(instance);
  return [
    {
      title: GENERAL,
      fields: [field('select', 'product'), field('number', 'add_to_price', { default: 0, format: 'price' })],
    },
  ];
}
