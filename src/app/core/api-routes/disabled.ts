/** A record with a history can't be deleted: the same path takes it out of use when it is sent this. */
export const disabled = (reason: string) => ({ is_disabled: true, disabled_reason: reason });
