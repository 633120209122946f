/*
 * Gathers the types of the session's records under one path and adds a union of four ticket
 * shapes. All of it is type-only, so an import from here brings in no code at run time.
 */
import type { TicketCard, TicketConfig, TicketDoor, TicketUser } from '../records/ticket.model';

// The records themselves stand in ../records: import them from there.
export type { Choice, CloudConstants } from '../records/cloud-constants.model';
export type { Country, Customer } from '../records/customer.model';
export type { DeviceSettings } from '../records/device-settings.model';
export type { Family, SubFamily } from '../records/family.model';
export type { MenuLevel, MenuLevelItem } from '../records/menu.model';
export type { OfflineInfo, OfflineLayout, OfflineSeries } from '../records/offline.model';
export type { FreehandMessage } from '../records/order-message.model';
export type { PaymentMethod, PaymentTerm } from '../records/payment.model';
export type { PermissionEntry, PermissionMap } from '../records/permission.model';
export type { PriceLine } from '../records/price-line.model';
export type { PrintData } from '../records/print-data.model';
export type { LibraryProduct } from '../records/product.model';
export type { OrderPrinterType, RestTable, RestZone, ZonePrinter } from '../records/restaurant.model';
export type { SalesmanEntry } from '../records/salesman.model';
export type { StartUpAlert } from '../records/start-up-alert.model';
export type { TicketsInfo } from '../records/ticket.model';
/**
 * An entry has one of these four shapes, so it must be narrowed before a field is read that they
 * don't all share. The four are imported but not exported again: whoever needs one by itself takes
 * it from `ticket.model`.
 */
export type TicketsEntry = TicketUser | TicketCard | TicketDoor | TicketConfig;
