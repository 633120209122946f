/*
 * Runs the customer service inside a simulated till and follows its dialogs through the alert
 * texts. Each test prepares the simulator or spies first, starts a request without awaiting it,
 * waits for the alert, answers it, and only then looks at the promise. Awaiting the request
 * straight away would hang, because it stays pending until its dialog is answered.
 */
import { REGISTRY } from '../../../../simulator/data/people.ts';
import { tillsBesideSimulator } from '../../../../simulator/tills/till.ts';
import { ApiRoutesService } from '../../core/api-routes/api-routes.service';
import { Cancelled } from '../../core/cancelled';
import { NetworkService } from '../../core/platform/network.service';
import { UserRecordStore } from '../../core/session/user-record.store';
import { CustomersService } from './customers.service';

const tills = tillsBesideSimulator();
/** The registry knows him, and asks about that before it makes a new customer. */
const REGISTERED = Object.keys(REGISTRY)[0]!;
/**
 * In the cases below a missing country counts as Portugal on either side: a customer with null
 * matches who names nothing or Portugal, but not who names Spain.
 */
const portugal = { id: 1, code: 'PT', country_name: 'Portugal' };
const spain = { id: 2, code: 'ES', country_name: 'Espanha' };

it.each([
  ['without a country', null, null, true],
  ['without a country, to who names Portugal', null, portugal, true],
  ['of Portugal', 1, null, true],
  ['of another country', 2, null, false],
  ['without a country, to who names Spain', null, spain, false],
])('a known customer %s is offered, or not', async (_whom, fiscal_country, asked, isOffered) => {
  // Changes the simulator's own row, so the till meets a customer with the registered number.
  const known = tills.control.world.company('MARE')!.tables.customers[5]!;
  Object.assign(known, { fiscal_number: REGISTERED, fiscal_country });
  const till = await tills.counter();
  const chosen = till.get(CustomersService).requestCustomerNIF(asked, REGISTERED);
  await vi.waitFor(() =>
    expect(till.alert).toBe(isOffered ? 'Cliente com NIF Encontrado!' : 'NIF Encontrado!'),
  );
  // Here the registry's answer is showing instead, and the request is left pending.
  if (!isOffered) return;
  till.answer();
  await expect(chosen).resolves.toMatchObject({ id: known.id });
});

it.each(['street', 'street1'])('a new customer lives where the registry says, in its "%s"', async (name) => {
  const till = await tills.counter();
  const cloud = till.get(ApiRoutesService);
  const nif_info = { nif: REGISTERED, has_results: true, [name]: 'Rua Nova' };
  vi.spyOn(cloud, 'getNIFData').mockResolvedValue({ nif_info });
  // Cancelling at this request ends the flow once its arguments are recorded, so no form has to be
  // filled in.
  const ask = vi.spyOn(cloud, 'getAddCustomer').mockRejectedValue(new Cancelled());
  const made = till.get(CustomersService).requestCustomerNIF(null, REGISTERED);
  await vi.waitFor(() => expect(till.alert).toBe('NIF Encontrado!'));
  till.answer();
  await expect(made).rejects.toBeInstanceOf(Cancelled);
  expect(ask).toHaveBeenCalledWith(expect.objectContaining({ street1: 'Rua Nova' }));
});

it('says that newer customers could not be read, and offers those that the till has', async () => {
  const till = await tills.counter();
  await till.get(NetworkService).checkNetworkStatus();
  till.get(UserRecordStore).merge({ last_customer_id: 1 });
  tills.control.refuse('info', 500);
  const customers = till.get(CustomersService).getSyncedCustomers();
  // This question comes first; the failing read shows its own alert after the answer.
  await vi.waitFor(() => expect(till.alert).toBe('Lista de Clientes por Sincronizar!'));
  till.answer();
  expect((await customers).length).toBeGreaterThan(0);
  expect(till.alert).toBe('Erro ao Sincronizar Lista de Clientes');
});
