import type { Provider } from '@angular/core';
import { AddProductService } from './adding/add-product.service';
import { ProductQuestionsService } from './adding/product-questions.service';
import { LineChangesService } from './line-changes/line-changes.service';
import { ReprintService } from './line-changes/reprint.service';
import { OpenSale } from './open-sale/open-sale';
import { SalePeripheralsService } from './open-sale/sale-peripherals.service';

/** An open sale and what is done in it, for the providers of a page, which gives its own `SaleScreen` beside them. */
export const saleView: Provider[] = [
  OpenSale,
  SalePeripheralsService,
  LineChangesService,
  ReprintService,
  ProductQuestionsService,
  AddProductService,
];
