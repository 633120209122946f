/*
 * Sets the working capital of the caller's open till session, or the default that one of its
 * company's terminals keeps. Both routes answer with the stored number.
 */
import type { Routes } from './call.ts';
import { refuse } from './refusal.ts';

/**
 * A missing or null value counts as 0 and text is converted: "12.5" passes, while "12,5",
 * negatives and Infinity are refused.
 */
const amount = (value: unknown): number => {
  const number = Number(value ?? 0);
  if (!Number.isFinite(number) || number < 0) throw refuse('O valor indicado não é válido.');
  return number;
};

export const tillSessionRoutes: Routes = {
  'POST set-working-capital': (call) => {
    const session = call.world.openSession(call)!;
    // A refused value throws before either field of the session changes.
    session.workingCapital = amount(call.body.working_capital);
    session.asksOpenValue = false;
    return { working_capital: session.workingCapital };
  },
  'POST terminal/:id/set_default_working_capital': ({ company, params, body }) => {
    const terminal = company.terminals.find((candidate) => candidate.id === Number(params.id));
    if (!terminal) throw refuse('Terminal desconhecido.');
    terminal.defaultWorkingCapital = amount(body.working_capital);
    return { working_capital: terminal.defaultWorkingCapital };
  },
};
