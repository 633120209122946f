/** Access control with turnstiles: its settings, users, doors and cards. */
export interface TicketConfig {
  key: string;
  name: string;
  /** Others hold free values. */
  type: 'flag' | 'permission' | (string & {});
  value: unknown;
  _value?: string;
}

export interface TicketUser {
  /** Names the user in the paths of the cloud service too. */
  pin: string;
  name: string;
  is_staff?: boolean;
  is_admin?: boolean;
  is_disabled?: boolean;
}

export interface TicketDoor {
  id: number;
  description: string;
  ip_address: string;
  ip_port?: string;
  ip_server?: string;
  ip_gateway?: string;
  ip_netmask?: string;
  /** 1 stands for none. */
  ticket_relay?: number;
  ticket_type?: number;
  ticket_direction?: number;
  time_to_lock?: number;
}

export interface TicketCard {
  id: number;
  ticket_number: string;
  ticket_description?: string;
  ticket_type?: number;
  ticket_control_antipassback?: boolean;
  ticket_pass_per_hour?: number;
  /** "YYYY-MM-DD" */
  expires?: string;
  created?: string;
  updated?: string;
}

/** What a turnstile has counted; the cloud service gets the whole entry. */
export interface TicketPass {
  id: number;
}

export interface TicketsInfo {
  users?: TicketUser[];
  cards?: TicketCard[];
  doors?: TicketDoor[];
  configs?: TicketConfig[];
}
