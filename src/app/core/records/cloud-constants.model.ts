/** A choice as the cloud service writes it: value, then text. */
export type Choice = [value: number | string, text: string];

/** Values that the cloud service fixes for everybody. */
export interface CloudConstants {
  config_document__internal_consumption_id?: number;
  config_document__internal_consumption_code?: string;
  config_document__reservation_id?: number;
  config_document__reservation_code?: string;
  service_status_choices?: Choice[];
  sub_status_choices?: Choice[];
  sub_status_2_choices?: Choice[];
  sub_status_3_choices?: Choice[];
  range_dates_choices?: Choice[];
  range_dates_helper?: Record<string, string>;
  ALICE_PAYMENT_METHOD_FINTECH_CODE?: string;
  TPA_SIBS_PAYMENT_METHOD_FINTECH_CODE?: string;
  TPA_INGENICO_PAYMENT_METHOD_FINTECH_CODE?: string;
}
