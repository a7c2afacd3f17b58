import { type ReactNode, useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { PadEntrySheet } from '../pad/PadEntrySheet';
import { padTextOf, padValue } from '../pad/padValue';

const MOST = 99_999;

/** Nobody taps a plus a hundred times: a count that opens the pad when it is pressed. */
export function TypedCount(props: {
  count: number;
  min: number;
  max: number;
  /** Of what is sold by weight or length. */
  decimals: number;
  label: string | undefined;
  onChange: (count: number) => void;
  children: (type: () => void) => ReactNode;
}) {
  const t = useT();
  const { count, min, decimals } = props;
  const max = Math.min(MOST, props.max);
  const [isTyping, type] = useState(false);
  return (
    <>
      {props.children(() => type(true))}
      {isTyping && (
        <PadEntrySheet
          open
          title={props.label ?? t('pad.count')}
          mode={decimals > 0 ? 'decimal' : 'count'}
          {...(decimals > 0 && { decimals })}
          max={max}
          initial={padTextOf(count)}
          replaceOnType
          zeroOk={min <= 0}
          primaryLabel={t('pad.next')}
          onClose={() => type(false)}
          onSubmit={(text) => {
            props.onChange(Math.min(max, Math.max(min, padValue(text) ?? min)));
            type(false);
          }}
        />
      )}
    </>
  );
}
