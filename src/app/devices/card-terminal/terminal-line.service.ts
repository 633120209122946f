import { inject, Injectable } from '@angular/core';
import { TpaAction } from '../../core/enums';
import { InTurn } from '../../core/utils/in-turn';
import { Agent } from '../agent/agent';
import { readReply } from './answer.rules';
import { ANSWERS_WITHIN, INGENICO_ACTIONS, type IngenicoAction } from './ingenico-actions.rules';
import type { IngenicoReply } from './ingenico-reply.model';

/** The wire to the card terminal, through the device agent. The operator reads nothing of what goes over it. */
@Injectable({ providedIn: 'root' })
export class TerminalLine {
  private readonly agent = inject(Agent);
  private readonly questions = new InTurn();
  private statusAsked: Promise<IngenicoReply> | null = null;

  /** Sends a command at once, whatever the terminal is doing. A payment lasts as long as the customer takes. */
  async send<T extends object = IngenicoReply>(
    { path, method, data: always }: IngenicoAction,
    data: Record<string, unknown> = {},
    within = 0,
  ): Promise<Partial<T>> {
    const reply =
      method === 'post'
        ? this.agent.post('devices', path!, { ...always, ...data }, { within })
        : this.agent.get('devices', path!, {}, { within });
    return readReply<T>(await reply);
  }

  /** The terminal answers one question at a time, also those for which nobody waits any more. */
  ask(question: IngenicoAction): Promise<IngenicoReply> {
    return this.questions.run('terminal', () => this.send(question, {}, ANSWERS_WITHIN));
  }

  /** Whoever has left this question, and comes back to it, gets the answer that is still on its way. */
  askStatus(): Promise<IngenicoReply> {
    return (this.statusAsked ??= this.ask(INGENICO_ACTIONS[TpaAction.STATUS]!).finally(
      () => (this.statusAsked = null),
    ));
  }
}
