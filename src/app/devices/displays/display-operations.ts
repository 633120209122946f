/*
 * Builds the operations for the pole display, the digital screen and the scale from one agent and
 * the settings. Each call reads the current settings, makes the payload and posts it to the
 * `devices` agent. Pole lines first pass through a shared throttle, while the digital screen gets
 * its payload from the display rules. Opening, listing and writing turn a failure into false or an
 * empty list; only weighing rejects, since a wrong weight would be worse than none.
 */
import type { RendersService } from '../../core/formats/renders.service';
import type { Failure } from '../../core/http/failure.rules';
import type { DisplayTarget, WeightScaleTarget } from '../../core/records/agent.model';
import type { PosSale } from '../../core/records/sale.model';
import type { Settings } from '../../core/session/settings';
import { succeeds } from '../../core/utils/browser';
import type { Agent } from '../agent/agent';
import { deviceChoices, isOpened } from '../agent/replies.rules';
import { getDisplayItems } from './digital-display.rules';
import { newestOnly } from './newest-only';
import { getDisplayLine } from './pole-display.rules';

/** A pole display garbles lines that come faster. */
const PAUSE_BETWEEN_LINES = 200;
const WEIGHED_WITHIN = 5000;

/**
 * The two lines or the screen that face the customer, and the scale. A display that fails is no reason to stop
 * selling: its operations answer false instead of rejecting.
 */
export const displayOperations = (agent: Agent, settings: Settings, renders: RendersService) => {
  // A function and not a constant, so that a display chosen later in the settings is used from the
  // next call on.
  const display = (): DisplayTarget => ({
    displayName: settings.terminalCustomerDisplay,
    displayAddress: settings.terminalCustomerDisplayAddress,
    displaySettings: settings.terminalCustomerDisplaySettingsJson,
  });
  const scale = (): WeightScaleTarget => ({
    weightScaleName: settings.terminalWeightScale,
    weightScaleAddress: settings.terminalWeightScaleAddress,
    weightScaleSettings: settings.terminalWeightScaleSettingsJson,
  });
  const formats = {
    // Totals get the decimals of the currency; unit prices pass none and leave them to the
    // renderer.
    amount: (value: number) =>
      renders.renderFormatCurrency(value, { noSymbol: true, decimals: settings.currencyNumDecimals }),
    unitPrice: (value: number) => renders.renderFormatCurrency(value, { noSymbol: true }),
  };

  // Created once for all callers, because the pause must hold between any two writes. A new
  // throttle for each call would never hold anything back.
  const writeLines = newestOnly(PAUSE_BETWEEN_LINES, ([displayLine1, displayLine2]: [string, string]) =>
    succeeds(agent.post('devices', 'display/', { ...display(), displayLine1, displayLine2 })),
  );

  // Both lines are needed: if one is empty nothing is sent and the answer is true, as nothing has
  // failed.
  const displayLines = (line1: string, line2: string): Promise<boolean> =>
    line1 && line2 ? writeLines([getDisplayLine(line1), getDisplayLine(line2)]) : Promise.resolve(true);

  const displayDigitalOpen = (): Promise<boolean> =>
    succeeds(agent.post('devices', 'open_digital_display/', settings.terminalCustomerDisplayDigitalJson));

  /** Without a sale the screen is empty, and so it stays until the end where the customer sees only the bill. */
  const displayDigitalLines = (sale: PosSale | null, { onFinalize = false } = {}): Promise<boolean> => {
    // With the setting on, a call before the end passes null and so clears the screen; with
    // `onFinalize` the sale itself goes through.
    const shown = settings.terminalPosCustomerDisplayOnFinalize && !onFinalize ? null : sale;
    const screen = settings.terminalCustomerDisplayDigitalJson;
    const payload = getDisplayItems(shown, screen, formats, { onFinalize });
    return succeeds(agent.post('devices', 'refresh_items_digital_display/', payload));
  };

  return {
    getDisplayLine,
    displayLines,
    displayDigitalOpen,
    displayDigitalLines,
    // Only the number 1 counts as open; an empty reply, another value or a failed request gives
    // false.
    displayDigitalIsOpen: (): Promise<boolean> => {
      const { displayName, displayAddress } = display();
      return agent
        .get<{ is_open?: number } | null>('devices', 'is_open_digital_display/', {
          displayName,
          displayAddress,
        })
        .then(
          (reply) => reply?.is_open === 1,
          () => false,
        );
    },
    displayDigitalClose: () => succeeds(agent.post('devices', 'close_digital_display/', display())),
    // The digital screen must open before it can be refreshed, so a failed opening ends the test
    // with false. Its refresh without a sale shows an empty screen, whereas the pole display gets
    // two lines of text.
    testDisplay: async (): Promise<boolean> =>
      settings.terminalCustomerDisplayIsDigital
        ? (await displayDigitalOpen()) && displayDigitalLines(null)
        : displayLines('TESTE DE DISPLAY...', 'STATUS: OK!'),

    openDisplay: () => agent.post('devices', 'open_display/', display()).then(isOpened, () => false),
    openWeightScale: () => agent.post('devices', 'open_weight_scale/', scale()).then(isOpened, () => false),

    /** The displays and scales that the agent knows, to choose from. */
    getDisplays: () => agent.get('devices', 'displays/').then(deviceChoices, () => []),
    getWeightScales: () => agent.get('devices', 'weight_scales/').then(deviceChoices, () => []),

    /** What lies on the scale; rejects with what the scale says when it can't tell. */
    weightScale: async (): Promise<number> => {
      // An empty reply becomes an object without fields and ends as weight 0, not as an error.
      const { weight, err, status } =
        (await agent.post<{ weight?: number | string; err?: string; status?: string } | null>(
          'devices',
          'weight_scale/',
          scale(),
          { within: WEIGHED_WITHIN },
        )) ?? {};
      // The weight may be text with a decimal comma: `0,250` becomes `0.250` and then 0.25. A
      // missing or empty weight is read as 0.
      const value = Number.parseFloat(String(weight || 0).replace(',', '.'));
      // Text that starts with no number gives NaN and rejects too. The scale's own `err` is
      // preferred as the message, with `ERROR` where it sends none.
      if (err || status === 'ERROR' || Number.isNaN(value))
        throw { kind: 'refused', message: err || 'ERROR' } satisfies Failure;
      return value;
    },
  };
};
