import { Refusal } from '../answer.ts';

/** The service said no, and why. The till shows the text as it stands. */
export const refuse = (message: string, code?: string): Refusal =>
  new Refusal(400, { errors: { non_field_errors: [message], ...(code ? { error_code: code } : {}) } });

export const notFound = (): Refusal => new Refusal(404);

/** Only for a session that is dead as a whole: the till then leaves for its sign-in. */
export const denied = (): Refusal => new Refusal(401, { errors: 'Sessão inválida ou expirada.' });
