import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../controls/GhostButton';
import { PrimaryCta } from '../controls/PrimaryCta';
import type { IconComponent } from '../icons/I';
import { ModalSheet } from '../modal/ModalSheet';
import { Press } from '../Press';
import { useIsSideways } from '../phone/useIsSideways';
import { SubText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { PadFigure } from './PadFigure';
import { PadGrid, type SideKey } from './PadGrid';
import type { PadKey, PadMode, PadOptions } from './padKeys';
import { type PadUnit, padReadout } from './padReadout';
import { useIsPadTight } from './padRoom';
import { padMoney, padUsable } from './padValue';
import { dotLooksGrouped } from './pastedAmount';
import { usePadEntry } from './usePadEntry';

/** What a tile hands on to its sheet. */
export interface PadEntryOptions extends PadOptions {
  /** 0 may be confirmed. */
  zeroOk?: boolean;
  unit?: PadUnit;
  clockLocale?: string;
  /** A line below the figure that follows what is typed. */
  liveLine?: (text: string) => string | null | undefined;
}

export interface PadEntrySheetProps extends PadEntryOptions {
  open: boolean;
  onClose: () => void;
  /** To the step before. */
  onBack?: () => void;
  /** While what was typed is being saved. */
  busy?: boolean;
  title: string;
  subtitle?: string;
  icon?: IconComponent;
  mode?: PadMode;
  initial?: string;
  /** The first key replaces `initial`. */
  replaceOnType?: boolean;
  primaryLabel: string;
  /** Money changes hands with it: the button says how much, lest a nought is missing. */
  namesSum?: boolean;
  /** Says instead of `max` what is too much, where nobody would pay that sum. */
  tooMuch?: string;
  /** Leaves the sheet open: closing it is the caller's business. */
  onSubmit: (text: string) => void;
  secondary?: { label: string; danger?: boolean; onPress: () => void };
  /** Proposed amounts follow what stands there. */
  aboveKeys?: ReactNode | ((text: string) => ReactNode);
  /** Names the edited field; another one starts the entry anew. */
  fieldKey?: string | number;
  onTextChange?: (text: string) => void;
}

/** Asks for one number on a pad. */
export function PadEntrySheet({ open, ...entry }: PadEntrySheetProps) {
  return open ? <OpenSheet {...entry} /> : null;
}

function OpenSheet({ mode = 'money', initial = '', ...props }: Omit<PadEntrySheetProps, 'open'>) {
  const t = useT();
  const theme = useThemeOnly();
  const { text, fresh, commaFromDot, most, onKey, restore } = usePadEntry({ ...props, mode, initial });
  const left = leftKey(mode, props, t('pad.comma'));
  const usable = most === null && padUsable(text, mode, props);
  const readout = (shown: string) => padReadout(shown, mode, props.unit, props.clockLocale);
  const offered = fresh && text !== '';
  const submit = () => props.onSubmit(text);
  const liveLine = props.liveLine?.(text);
  const { secondary, aboveKeys } = props;
  return (
    <ModalSheet
      onClose={props.busy ? undefined : props.onClose}
      onBack={props.busy ? undefined : props.onBack}
      title={props.title}
      subtitle={props.subtitle}
      icon={props.icon}
      width={400}
      footer={
        <>
          {secondary && (
            <GhostButton
              tone={secondary.danger ? 'danger' : undefined}
              disabled={props.busy}
              onPress={secondary.onPress}
            >
              {secondary.label}
            </GhostButton>
          )}
          <PrimaryCta
            label={
              most === null
                ? props.primaryLabel
                : (props.tooMuch ?? t('pad.mostTpl', { most: readout(most).replaceAll(' ', '\u00a0') }))
            }
            {...(usable && props.namesSum && mode === 'money' && { amount: padMoney(text) })}
            busy={props.busy}
            disabled={!usable}
            onPress={submit}
            style={styles.submit}
          />
        </>
      }
    >
      <View style={styles.figure}>
        <PadFigure
          offered={offered}
          refused={most !== null}
          trailing={
            props.signed && (
              <Press
                label={t('pad.sign')}
                onPress={() => onKey('sign')}
                style={[styles.sign, { backgroundColor: theme.chip }]}
              >
                <Text style={styles.signFace}>±</Text>
              </Press>
            )
          }
        >
          {readout(text)}
        </PadFigure>
      </View>
      <KeysWithAbout
        about={
          <>
            {dotLooksGrouped(text, commaFromDot) && (
              <Text style={[styles.line, { color: theme.tonesGold.fg }]}>{t('pad.dotIsComma')}</Text>
            )}
            {liveLine ? <SubText style={styles.line}>{liveLine}</SubText> : null}
            {typeof aboveKeys === 'function' ? aboveKeys(text) : aboveKeys}
          </>
        }
      >
        <PadGrid
          onKey={(key, fromDot) => onKey(key as PadKey, fromDot)}
          onEnter={() => usable && !props.busy && submit()}
          restore={restore}
          disabled={props.busy}
          signed={props.signed}
          onHoldBack={() => onKey('clear')}
          left={left}
          keyHeight={56}
        />
      </KeysWithAbout>
    </ModalSheet>
  );
}

/** What is said above the keys stands below them on a phone on its side, where it would push them out. */
function KeysWithAbout({ about, children }: { about: ReactNode; children: ReactNode }) {
  const isSideways = useIsSideways();
  const isBelow = useIsPadTight() && isSideways;
  return (
    <View style={isBelow && styles.turned}>
      <View style={[styles.about, isBelow && styles.below]}>{about}</View>
      {children}
    </View>
  );
}

function leftKey(mode: PadMode, options: PadOptions, commaLabel: string): SideKey | undefined {
  if (mode === 'decimal' || (mode === 'percent' && options.decimals)) return { k: ',', label: commaLabel };
  if (mode === 'money' || (mode === 'count' && options.thousandsKey)) return { k: '000' };
  return undefined;
}

const styles = StyleSheet.create({
  figure: { paddingBottom: 4 },
  about: { gap: 8, paddingTop: 4, paddingBottom: 8 },
  turned: { flexDirection: 'column-reverse' },
  below: { paddingTop: 12 },
  sign: { width: 44, height: 44, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
  signFace: { fontSize: 22, fontWeight: '600' },
  line: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  submit: { flexGrow: 1, flexShrink: 1 },
});
