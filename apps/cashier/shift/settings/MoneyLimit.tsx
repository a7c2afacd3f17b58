/*
 * Shows a switch for a rule and, while it is on, a row with its amount that opens a number pad.
 * The only state kept here is whether the pad is open. The limit belongs to the caller: each
 * change goes out through `onChange` and shows once it comes back as `limit`.
 */
import { useState } from 'react';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { padTextOf, padValue } from '../../kit/pad/padValue';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { useSettingsLocked } from '../../kit/settings/settingsLock';
import { ToggleRow } from '../../kit/settings/ToggleRow';

/**
 * The most that the pad is told to accept.
 */
const LIMIT_MAX = 100_000_000;

/** A rule that holds from an amount on, or up to one, and can be switched off. */
export function MoneyLimit(props: {
  label: string;
  desc: string;
  limitLabel: string;
  /** What a limit of 0 means; without it there is none. */
  zeroText?: string;
  outletName: string;
  /** Undefined while the rule is off. */
  limit: number | undefined;
  /**
   * The limit that switching on sets at once, before anything is typed.
   */
  suggested: number;
  /**
   * Null switches the rule off; the `limit` prop says the same with undefined.
   */
  onChange: (limit: number | null) => void;
}) {
  const t = useT();
  const isLocked = useSettingsLocked();
  const [isTyping, setTyping] = useState(false);
  const { limit, limitLabel, zeroText, onChange } = props;
  // Compared with undefined because 0 is a limit too: a plain truth test would show such a rule as
  // off.
  const isOn = limit !== undefined;
  return (
    <>
      <ToggleRow
        label={props.label}
        desc={props.desc}
        value={isOn}
        last={!isOn}
        onChange={(on) => onChange(on ? props.suggested : null)}
      />
      {isOn && (
        <SettingsRow label={limitLabel} desc={limit === 0 ? zeroText : undefined} last controlEnd>
          <GhostButton
            disabled={isLocked}
            accessibilityLabel={`${limitLabel} ${fmtIDR(limit)}`}
            onPress={() => setTyping(true)}
          >
            {fmtIDR(limit)}
          </GhostButton>
        </SettingsRow>
      )}
      <PadEntrySheet
        open={isTyping}
        max={LIMIT_MAX}
        zeroOk={zeroText !== undefined}
        keepsZero={zeroText !== undefined}
        icon={I.Cash}
        title={limitLabel}
        subtitle={props.outletName}
        initial={padTextOf(limit ?? props.suggested)}
        replaceOnType
        liveLine={(text) => {
          // Without a value the line shows the description, and at 0 what a limit of 0 means. Any
          // other amount, such as 50,000, needs no line.
          const typed = padValue(text);
          if (typed === null) return props.desc;
          return typed === 0 ? (zeroText ?? null) : null;
        }}
        primaryLabel={t('common.save')}
        onClose={() => setTyping(false)}
        onSubmit={(text) => {
          setTyping(false);
          onChange(padValue(text));
        }}
      />
    </>
  );
}
