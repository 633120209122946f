/** The cash machine wraps its answers in this. A code above 1 is a refusal, but says nothing in a report. */
export interface AliceReply<T = unknown> {
  code?: number;
  messages?: string[] | null;
  data?: T | null;
}

export enum AliceState {
  done = 4,
  cancelled = 5,
  failed = 6,
}

/** Whether the machine writes numbers as such or as texts is left to it. */
export type Digits = number | string | null;

/** A payment that the machine takes, or money that it pays out, as it reports it. Amounts are in cents. */
export interface AliceReport {
  operation_id?: Digits;
  /** Any state that `AliceState` doesn't name means that it goes on. */
  state?: Digits;
  amount?: Digits;
  total_in?: Digits;
  total_out?: Digits;
  fail_reason?: Digits;
  fail_error?: string | null;
}

/** A report, read. */
export interface AliceOperation {
  /** Empty in most reports: the till knows what it has asked for. */
  id: string;
  state: number;
  amount: number;
  taken: number;
  given: number;
  failReason: string;
  failError: string;
}

export interface AliceStatus {
  busy?: boolean | null;
  db_error?: boolean | null;
  hardware_info?: { api_version?: string | null } | null;
  hardware_state?: {
    sensors?: {
      front_door_open?: boolean | null;
      collection_container_full?: boolean | null;
      bills_vault_removed?: boolean | null;
    } | null;
    motors?: { belt_motor_error?: boolean | null; sorter_motor_error?: boolean | null } | null;
  } | null;
  denominations?: AliceDenomination[] | null;
}

export interface AliceDenomination {
  /** In cents. */
  denomination?: Digits;
  recycler?: unknown;
  /** 2 for notes. */
  device_type?: Digits;
  status?: Digits;
  maint_status?: Digits;
  recycler_count?: Digits;
  recycler_min_lvl?: Digits;
  recycler_max?: Digits;
}
