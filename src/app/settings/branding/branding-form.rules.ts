/*
 * Turns stored branding into form sections and turns the submitted values back into the few keys
 * worth sending. A row name picks the place and the section; width and height, which are stored
 * together as one size text, are split for the form and joined again afterwards. Colours are
 * checked separately by `wrongColor`, which finds them by how their keys end. Nothing here calls
 * the agent or keeps state, so the caller has to supply the branding as opened and as newly read.
 */
import type { FormField, FormSection, FormValues } from '../../components/forms/form.model';
import type { Branding } from '../../core/records/agent.model';

type Place = 'intro' | 'screensaver';

const HORIZONTAL = [
  { value: 'center', text: 'Centrado' },
  { value: 'left', text: 'Esquerda' },
  { value: 'right', text: 'Direita' },
];
const VERTICAL = [
  { value: 'center', text: 'Centrado' },
  { value: 'top', text: 'Topo' },
  { value: 'bottom', text: 'Fundo' },
];

/** "#123ABC": also three or eight digits, as styles know them. Anything else could carry more than a colour. */
const COLOR = '#([0-9A-Fa-f]{3}|[0-9A-Fa-f]{6}|[0-9A-Fa-f]{8})';

export const COLOR_HELP =
  'As cores são definidas no formato de 6 algarismos hexadecimais,<br>precedidos do símbolo "#" (ex: #123ABC).';

/** The form behind a row of the branding: "brand-intro-color". */
export function brandingSection(row: string, branding: Branding): FormSection | null {
  // "brand-intro-color" gives place "intro" and what "color". A row that doesn't match yields an
  // empty array, so `place` is undefined and the result is null, as it is for an unknown ending.
  const [, place, what] = /^brand-(intro|screensaver)-(.+)$/.exec(row) ?? [];
  if (!place) return null;
  const field = (type: string, key: string, label: string, more: Partial<FormField> = {}): FormField => {
    const id = `brand_${place}_${key}`;
    // `more` is spread last so that it can replace the stored value: width and height have no key
    // of their own in what `sizeOf` reads and bring their value along.
    return { id, type, label, value: branding[id as keyof Branding], ...more };
  };
  // Keys made here must end in `_color`, `_background` or `_background2`, or `wrongColor` will
  // pass over them.
  const color = (key: string, label: string) =>
    field('text', key, label, { placeholder: '#FFFFFF', pattern: COLOR });
  const alignment = (key: string, label: string, options: typeof VERTICAL) =>
    field('select', key, label, { options, default: 'center', emptyValue: 'center' });

  switch (what) {
    case 'properties': {
      const { width, height } = sizeOf(branding[`brand_${place}_image_size`]);
      return {
        title: 'Definições da Imagem',
        fields: [
          alignment('image_positionY', 'Alinhamento Vertical', VERTICAL),
          alignment('image_positionX', 'Alinhamento Horizontal', HORIZONTAL),
          field('number', 'image_width', 'Largura (%)', { value: width }),
          field('number', 'image_height', 'Altura (%)', { value: height }),
          ...(place === 'intro' ? [color('image_background', 'Cor de Fundo')] : []),
        ],
      };
    }
    case 'color':
      return {
        title: 'Definições de Cores',
        fields: [
          color('color', 'Cor do Texto'),
          color('background', 'Cor de Fundo Primária'),
          color('background2', 'Cor de Fundo Secundária'),
          color('sidebar_background', 'Cor da Barra Lateral'),
        ],
      };
    case 'no-copyright':
      return {
        title: 'Configurações de Branding',
        fields: [field('checkbox', 'no_copyright', 'Ocultar Logotipo')],
      };
    case 'no-company-name':
      return {
        title: 'Configurações de Branding',
        fields: [field('checkbox', 'no_company_name', 'Ocultar Nome da Empresa')],
      };
    default:
      return null;
  }
}

/** "80% 100%"; the whole place where nothing is said. */
function sizeOf(size: unknown): { width: number; height: number } {
  // "80% 100%" becomes 80 and 100. A missing size splits into one empty part, giving 0 and
  // undefined, and both then fall back to 100; a stored 0 does the same.
  const [width, height] = String(size ?? '')
    .split(' ')
    .map((part) => Number(part.replace(/\D/g, '')));
  return { width: width || 100, height: height || 100 };
}

/** The first text that was given for a colour and is none. */
export const wrongColor = (values: FormValues): string | undefined =>
  Object.entries(values)
    .filter(([key, value]) => /_(color|background2?)$/.test(key) && value)
    .map(([, value]) => String(value))
    .find((value) => !new RegExp(`^${COLOR}$`).test(value));

/**
 * What the agent has to be told: the keys that it lacks, and those that were changed. `opened` is what the form began
 * with; what a colleague has changed since stays.
 */
export function changedBranding(
  values: FormValues,
  opened: Branding,
  newest: Branding,
): [key: keyof Branding, value: never][] {
  // A shallow copy, because the deletions below must not reach the values that the form handed
  // over.
  const { ...wanted } = values;
  for (const place of ['intro', 'screensaver'] satisfies Place[]) {
    const [width, height] = [`brand_${place}_image_width`, `brand_${place}_image_height`];
    // Forms without either measure, such as the colours, are skipped; otherwise they would send a
    // size of "100% 100%" that nobody typed.
    if (!(width in wanted || height in wanted)) continue;
    wanted[`brand_${place}_image_size`] =
      `${Number(wanted[width]) || 100}% ${Number(wanted[height]) || 100}%`;
    // Both must go once they are joined: as keys that `newest` lacks, they would pass the filter
    // below and be sent on their own.
    delete wanted[width];
    delete wanted[height];
  }
  // Compares as text, with null and undefined equal to an empty text, so a typed 80 and a stored
  // "80" do not count as a change.
  const differs = (from: Branding, key: string, value: unknown) =>
    String(from[key as keyof Branding] ?? '') !== String(value ?? '');
  // A value goes out when it differs from both states: equal to `opened` means the user left it
  // alone, equal to `newest` means it is already stored. A key missing from `newest` goes out even
  // if untouched.
  return Object.entries(wanted).filter(
    ([key, value]) => !(key in newest) || (differs(opened, key, value) && differs(newest, key, value)),
  ) as [keyof Branding, never][];
}
