import { inject } from '@angular/core';
import { environment } from '../environment';
import { Settings } from '../session/settings';
import { classify, Neighbour } from './neighbours.rules';

/** Who a request goes to, by the settings of the moment. */
export function neighbourOf(address: string): Neighbour {
  const settings = inject(Settings);
  return classify(address, {
    cloud: environment.BASE_URL,
    contentDelivery: environment.BASE_CLOUDFRONT_URL,
    cashMachine: settings.terminalHasCashMachine ? settings.terminalCashDrawerAddress : '',
  });
}
