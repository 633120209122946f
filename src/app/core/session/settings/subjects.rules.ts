import * as company from './company.rules';
import * as devices from './devices.rules';
import * as documents from './documents.rules';
import * as laundry from './laundry.rules';
import * as library from './library.rules';
import * as orders from './orders.rules';
import * as payment from './payment.rules';
import * as people from './people.rules';
import * as screen from './screen.rules';
import * as selling from './selling.rules';
import * as stations from './stations.rules';
import * as tickets from './tickets.rules';
import * as till from './till.rules';

/** Every setting that is one key of the user record. */
export const ROWS = {
  ...company.rows,
  ...devices.rows,
  ...documents.rows,
  ...laundry.rows,
  ...library.rows,
  ...orders.rows,
  ...payment.rows,
  ...people.rows,
  ...screen.rows,
  ...selling.rows,
  ...stations.rows,
  ...tickets.rows,
  ...till.rows,
};

/** All other keys of the user record that the till knows, with their initial values. */
export const UNNAMED = {
  ...company.unnamed,
  ...devices.unnamed,
  ...documents.unnamed,
  ...laundry.unnamed,
  ...library.unnamed,
  ...orders.unnamed,
  ...payment.unnamed,
  ...people.unnamed,
  ...screen.unnamed,
  ...selling.unnamed,
  ...stations.unnamed,
  ...tickets.unnamed,
  ...till.unnamed,
};

/** Every setting that follows from others: what the subjects export beside their tables. */
export const RULES = {
  ...company,
  ...devices,
  ...documents,
  ...laundry,
  ...library,
  ...orders,
  ...payment,
  ...people,
  ...screen,
  ...selling,
  ...stations,
  ...tickets,
  ...till,
  rows: undefined,
  unnamed: undefined,
};
