/** A key below the rows of a list or the fields of a form that is on or off. It goes with what is picked or saved. */
interface ToggleButton {
  on?: boolean;
  /** Without a text there is only the help. */
  onText?: string;
  /** While off; the text stays the same when absent. */
  offText?: string;
  helpText?: string;
}

/** A further key below them, and a few lines that speak of it. */
export interface ExtraButton {
  /** Without a text there are only the lines. */
  text?: string;
  icon?: string;
  color?: string;
  helpTexts?: readonly string[];
}

export interface ExtraKeys {
  toggleButton?: ToggleButton;
  extraButton?: ExtraButton;
}
