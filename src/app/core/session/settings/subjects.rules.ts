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

/** Every key of the user record that the till knows. */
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

/** Every setting that follows from others: what the subjects export beside their rows. */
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
};
