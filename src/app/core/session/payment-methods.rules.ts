/*
 * Decides which payment methods a till offers, from the company's choice and the devices at hand.
 * Each method must first be offered for itself: the two device methods depend on their device, the
 * rest on the choice. Where the payment network is in use, a second check then narrows the list.
 * The result may be empty.
 */
import { PaymentMechanism } from '../enums';
import { isSameId } from '../utils/values.rules';
import type { PaymentMethod } from '../records/payment.model';

/** Methods of the cloud service that no till offers. */
const NEVER_OFFERED = [8, 9, 10];

export interface TillPayments {
  methods: readonly PaymentMethod[];
  /** The company's choice for its tills. */
  chosenIds: readonly number[];
  fintechCodes: { alice: string; sibs: string; tpa: string };
  useSibs: boolean;
  /** This device takes payments through the payment network's own application. */
  isSibsTablet: boolean;
  /**
   * Alone decides on the card terminal's method, whatever `chosenIds` says.
   */
  hasCardTerminal: boolean;
  /**
   * This and the next one count only with `useSibs` on a network tablet.
   */
  sibsAllowsCash: boolean;
  sibsAllowsOthers: boolean;
}

export function cardMethod(
  methods: readonly PaymentMethod[],
  fintechCode: string,
): PaymentMethod | undefined {
  return methods.find((method) => isCardMethod(method, fintechCode));
}

/**
 * The code given is the one to leave out: a cash method with any other code, or with none, counts
 * as plain.
 */
export function cashMethod(
  methods: readonly PaymentMethod[],
  cashMachineCode: string,
): PaymentMethod | undefined {
  return methods.find((method) => isPlainCash(method, cashMachineCode));
}

/** The methods that this till offers, in the company's order. */
export function offeredPaymentMethods(till: TillPayments): PaymentMethod[] {
  const sibs = cardMethod(till.methods, till.fintechCodes.sibs);
  const tpa = cardMethod(till.methods, till.fintechCodes.tpa);
  return till.methods.filter((method) => {
    const isChosen =
      till.chosenIds.some((id) => isSameId(id, method.id)) && !NEVER_OFFERED.includes(Number(method.code));
    // Compared by identity with what was found above. A method that was not found is undefined and
    // matches nothing, so the choice decides for all the others.
    const isOffered = method === sibs ? till.isSibsTablet : method === tpa ? till.hasCardTerminal : isChosen;
    return isOffered && (!till.useSibs || isAllowedBesideSibs(method, till));
  });
}

function isAllowedBesideSibs(method: PaymentMethod, till: TillPayments): boolean {
  const isSibs = isCardMethod(method, till.fintechCodes.sibs);
  // Away from the network's tablets its method is the only one that drops out.
  if (!till.isSibsTablet) return !isSibs;
  // Cash on the cash machine passes none of these, even when both permissions are given.
  return (
    isSibs ||
    (till.sibsAllowsCash && isPlainCash(method, till.fintechCodes.alice)) ||
    (till.sibsAllowsOthers && method.payment_mechanism !== PaymentMechanism.cash)
  );
}

function isCardMethod(method: PaymentMethod, fintechCode: string): boolean {
  return method.payment_mechanism === PaymentMechanism.multibanco && method.fintech_code === fintechCode;
}

function isPlainCash(method: PaymentMethod, cashMachineCode: string): boolean {
  return method.payment_mechanism === PaymentMechanism.cash && method.fintech_code !== cashMachineCode;
}
