/*
 * Asks for a weight in kilograms on the number pad and hands it back in whole grams, by way of
 * gramsOf.
 */
import { useT } from '../../i18n/I18nProvider';
import { kilograms } from '../../kit/format/kilograms';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { gramsOf } from './picks';

/** What the scale shows. */
export function WeightPad(props: {
  title: string;
  subtitle?: string;
  /**
   * Missing or 0, the pad starts empty.
   */
  grams?: number;
  onWeight: (grams: number) => void;
  onClose: () => void;
}) {
  const t = useT();
  return (
    <PadEntrySheet
      open
      mode="decimal"
      unit="kg"
      decimals={1}
      max={999}
      title={props.title}
      subtitle={props.subtitle}
      initial={props.grams ? kilograms(props.grams) : ''}
      replaceOnType
      primaryLabel={t('titipanForm.depositUse')}
      onClose={props.onClose}
      onSubmit={(text) => {
        // "2,3" becomes 2300; an empty entry becomes 0.
        const grams = gramsOf(text);
        // Nothing is reported for 0, yet the pad closes all the same, so the weight from before
        // stays.
        if (grams > 0) props.onWeight(grams);
        props.onClose();
      }}
    />
  );
}
