/** The cash machine wraps every answer in this; a code above 1 is a refusal. */
export interface AliceReply<T = unknown> {
  code: number;
  messages?: string[];
  data?: T;
}

export enum AliceState {
  done = 4,
  cancelled = 5,
  failed = 6,
}

/** A payment that the machine takes, or money that it pays out. Amounts are in cents. */
export interface AliceOperation {
  operation_id: number | string;
  /** Any state that `AliceState` doesn't name means that it goes on. */
  state: number;
  amount?: number;
  total_in?: number;
  total_out?: number;
  fail_reason?: number;
  fail_error?: string;
}

export interface AliceOperationData {
  operation?: AliceOperation;
}

export interface AliceStatus {
  busy?: boolean;
  db_error?: boolean;
  hardware_info?: { api_version?: string };
  hardware_state?: {
    sensors?: {
      front_door_open?: boolean;
      collection_container_full?: boolean;
      bills_vault_removed?: boolean;
    };
    motors?: { belt_motor_error?: boolean; sorter_motor_error?: boolean };
  };
  denominations?: AliceDenomination[];
}

export interface AliceDenomination {
  /** In cents. */
  denomination?: number;
  recycler?: unknown;
  /** 2 for notes. */
  device_type?: number;
  status?: number;
  maint_status?: number;
  recycler_count?: number;
  recycler_min_lvl?: number;
  recycler_max?: number;
}
