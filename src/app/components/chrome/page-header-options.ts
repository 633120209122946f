import type { AbstractControl } from '@angular/forms';

/** A key at the right of the header. */
interface HeaderButton {
  text?: string;
  icon?: string;
  color?: string;
  fill?: 'clear' | 'solid' | 'outline';
  disabled?: boolean;
}

/** A key at the left that leaves the page: to the one before it or, when there is none, to `href`. */
export interface HeaderWay {
  /** "pos/home" when absent. */
  href?: string;
  /** "Voltar" or "Início" when absent. */
  text?: string;
  icon?: string;
  color?: string;
}

/** The top of a page or dialog. Only what is given is shown. */
export interface PageHeaderOptions {
  /** Without its markup, like the subtitle. */
  title?: string | null;
  titleAlign?: 'left' | 'center' | 'right' | '';
  titleColor?: string;
  subTitle?: string | null;
  subTitleColor?: string;
  useBorder?: boolean;
  /** The key that opens the side menu of the page's section. */
  useMenu?: boolean;
  back?: true | HeaderWay;
  home?: true | HeaderWay;
  leftButton?: HeaderButton;
  button?: HeaderButton;
  /** Confirms the given form, and is dead while that is invalid. */
  formButton?: { text?: string; color?: string; form?: AbstractControl };
  useDismiss?: boolean;
  dismissIcon?: string;
  dismissColor?: string;
}
