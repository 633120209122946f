/*
 * Checks how the bulk communication ends for an operator who didn't wait for it. The simulator
 * holds its answer back, the till goes on meanwhile, and the outcome must then come as a toast
 * that leaves open screens alone.
 */
import { LoadersService } from '../core/overlays/loaders.service';
import { delay } from '../core/utils';
import { CommunicationService } from './communication.service';
import { tillsBesideSimulator } from '../../../simulator/tills/till.ts';

const tills = tillsBesideSimulator();

// An empty object keeps the simulator's own answer. With 2 selected and 1 communicated, the
// request succeeds but the service reports an error.
it.each([
  ['Comunicação Concluída com Sucesso!', {}],
  ['Comunicação não Concluiu com Sucesso!', { body: { total_selected: 2, total_communicated: 1 } }],
  ['Erro ao Comunicar Documentos Pendentes', { status: 500 }],
])(
  'says "%s" also to who has gone on selling meanwhile',
  async (
    said,
    {
      status = 200,
      body,
    }: {
      status?: number;
      body?: unknown;
    },
  ) => {
    const till = await tills.counter();
    const loaders = till.get(LoadersService);
    // Far longer than the 7000 ms below, so the request is still under way when the operator goes
    // on.
    tills.control.delay('bulk-communicate-pos-docs', 20_000);
    // Also replaces the body of a reply with status 200, as the second case needs.
    if (body || status > 200) tills.control.refuse('bulk-communicate-pos-docs', status, body);
    const close = vi.spyOn(loaders, 'closeAllOverlays');
    // The service throws the failure on after its toast. Caught as false, it reads like the other
    // two endings, which resolve with false because nobody waited.
    const communicated = till
      .get(CommunicationService)
      .bulkCommunicatePosDocs()
      .catch(() => false);
    await delay(7000);
    loaders.indicator.goOn();
    expect(await communicated).toBe(false);
    expect(loaders.toast()?.header).toBe(said);
    // Closing the overlays would take away what the operator has opened since.
    expect(close).not.toHaveBeenCalled();
  },
);
