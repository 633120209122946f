/*
 * Prints by starting a print screen in the package that the device shell names. The data becomes
 * text, the text becomes lines with any QR code drawn as a picture, and the lines travel as JSON
 * in the extras of the activity. The number in the reply then decides whether the operator hears
 * of a problem.
 */
import { inject, Injectable } from '@angular/core';
import { later } from '../../core/later';
import { LoadersService, type TellFailure } from '../../core/overlays/loaders.service';
import { type ActivityResult, DEVICE_SHELL } from '../../core/platform/device-shell';
import type { Printable } from '../printing/print-commands.rules';
import { receiptText, toSibsFormat } from './sibs-receipt.rules';

/**
 * Loaded on printing, as the drawing code and its QR library are not needed before.
 */
const fetchDrawCode = later(() => import('./draw-code').then((file) => file.drawCode));

/**
 * Numbers without an entry are shown as they are, so 7 reads "Erro: 7".
 */
const PROBLEMS: Partial<Record<number, string>> = {
  1: 'Impressora Sem Papel!',
  2: 'Impressora com Papel Preso!',
};

/** The printer inside the payment network's tablet. */
@Injectable({ providedIn: 'root' })
export class SibsPrinter {
  private readonly loaders = inject(LoadersService);
  private readonly shell = inject(DEVICE_SHELL);

  /** Rejects with `Cancelled` when nothing is on paper; the operator has read why, or whoever is to hear it has. */
  async printSibsReceipt(data: Printable, tell?: TellFailure): Promise<void> {
    const explain = this.loaders.explain('Imprimir Talão', tell);
    const answer = await this.loaders
      .showWhile('A Imprimir...<br>Por Favor Aguarde!', () => this.start(data), { goesOn: true })
      .catch(() => explain('Não foi possível concluir a impressão do documento.'));
    const result = resultOf(answer);
    // Just positive numbers are complaints. Both 0 and the -1 of an unreadable reply let the
    // method resolve.
    if (result > 0) explain(PROBLEMS[result] ?? `Erro: ${result}`);
  }

  private async start(data: Printable): Promise<ActivityResult> {
    const activities = this.shell?.activities;
    if (!activities) throw 'Este dispositivo não tem impressora.';
    // The drawing function is awaited beforehand, because toSibsFormat calls it synchronously
    // while it goes through the lines.
    const lines = toSibsFormat(receiptText(data), await fetchDrawCode());
    const { packageId } = activities;
    return activities.startForResult({
      package: packageId,
      class: `${packageId}.PrintActivity`,
      extras: {
        DATA: { PACKAGE_ID: packageId, RETURN_VALUE_BOOLEAN: true, RECEIPT: JSON.stringify(lines) },
      },
    });
  }
}

/** 0 when printed; a print screen that says nothing readable has complained of nothing. */
function resultOf({ extras }: ActivityResult): number {
  try {
    // Without extras this parses the text "undefined", which throws and gives -1. A reply of null
    // or one without a result gives -1 too.
    const reply = JSON.parse(String(extras?.['RESPONSE_TO_CORE'])) as { result?: unknown } | null;
    return Number(reply?.result ?? -1);
  } catch {
    return -1;
  }
}
