/*
 * Turns the till's support form into one mail sent within the simulated world, and refuses a form
 * with neither message nor subject.
 */
import type { Routes } from '../call.ts';
import { refuse } from '../refusal.ts';

export const supportRoutes: Routes = {
  'POST admin/communications/email_support': ({ world, user, body }) => {
    if (!body.message && !body.subject) throw refuse('A mensagem está vazia.');
    const file = body.attachment as { name: string; content: Buffer } | undefined;
    // An empty subject stays empty, since only a null or missing one falls back to the title.
    world.mail({
      to: String(body.email_address || 'suporte@tessaro.test'),
      subject: String(body.subject ?? body.title ?? ''),
      text: [`De: ${body.contact || user.fullName} (${body.name ?? ''})`, body.title, body.message]
        .filter(Boolean)
        .join('\n'),
      ...(file?.content && {
        attachment: file,
      }),
    });
  },
};
