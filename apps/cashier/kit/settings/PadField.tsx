import { PadAmountTile } from '../pad/PadAmountTile';
import type { PadMode } from '../pad/padKeys';

/** A number among text fields: looks like them, but is asked for on a pad. */
export const PadField = (props: {
  value: string;
  onChange: (text: string) => void;
  title: string;
  subtitle?: string;
  mode?: PadMode;
  max?: number;
  decimals?: number;
  disabled?: boolean;
  primaryLabel?: string;
  testID?: string;
  clockLocale?: string;
}) => <PadAmountTile {...props} placeholder={props.mode === 'time' ? '--.--' : undefined} />;
