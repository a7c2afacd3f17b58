/** Three colours that belong together. `border` is strong: switch tracks and dots are filled with it. */
export interface ToneGroup {
  bg: string;
  fg: string;
  border: string;
}

export type SchemeId = 'solid-light' | 'solid-dark' | 'glass-light' | 'glass-dark';

/** The colours of one scheme, named by what they are for. */
export interface CashierTheme {
  scheme: SchemeId;
  dark: boolean;
  glass: boolean;

  text: string;
  textSub: string;
  textMuted: string;

  /** White paper: what is being done. */
  surface: string;
  surfaceBorder: string;
  /** The hairline between rows of one list. */
  rowRule: string;
  /** The tray that holds what can be chosen, and the ground of gates. */
  frameBg: string;
  frameGradient?: readonly [string, string, ...string[]];
  chip: string;
  chipBorder: string;
  /** The lifted segment of a control that is filled with `chip`. */
  raised: string;
  inputBg: string;
  hoverBg: string;
  /** The ground behind a picture of food. */
  pictureBg: string;

  modalSurface: string;
  modalRaised: string;
  modalSolid: string;
  scrim: string;

  brand: string;
  brandText: string;
  brandTint: string;
  onBrand: string;
  onTone: string;

  /** What is chosen among equals: ink, never blue. */
  chosen: string;
  onChosen: string;

  active: string;
  activeText: string;
  activeAccent: string;
  onActiveAccent: string;

  tonesGold: ToneGroup;
  tonesRose: ToneGroup;
  tonesGreen: ToneGroup;
  tonesNavy: ToneGroup;
  tonesSteel: ToneGroup;
  tonesViolet: ToneGroup;
  countBadge: ToneGroup;

  gradients: { brand: readonly [string, string]; onBrand: string };
  schedule: {
    /** Hour lines, and the part of a bar that isn't filled. */
    rule: string;
    /** What is over, or can't be chosen now. */
    rest: string;
  };

  /** Tiles and raised segments; none in dark schemes, where a lighter fill lifts them. */
  liftShadow: string;
  sheetShadow: string;
}
