import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import type { Translate } from '../../i18n/translate';
import { GhostButton } from '../controls/GhostButton';
import { I } from '../icons/I';
import { SubText, Text } from '../text/Text';
import { useThemeOnly } from '../theme/useTheme';
import { LoadStatusLine } from './LoadStatusLine';
import type { LoadState } from './loadState';
import { RetryLink } from './RetryLink';
import { SlowLine } from './SlowLine';

export interface LoadFrameProps {
  testID: string;
  state: LoadState;
  /** One line, for a tile or a row. */
  variant?: 'inline' | 'block';
  /** Shown while nothing has arrived. */
  skeleton?: ReactNode;
  onRetry?: () => void;
  errorText?: string;
  offlineNoneText?: string;
  /** Another way out, beside the retry. */
  errorExtra?: ReactNode;
  savedAt?: number | null;
  timeZone?: string;
  statusLine?: boolean;
  /** Takes the children's place when the data holds no rows. */
  empty?: ReactNode;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
}

/** Data from the server, or what stands in its place. */
export function LoadFrame(props: LoadFrameProps) {
  const { testID, state } = props;
  const t = useT();
  if (state.kind === 'loading') {
    return (
      <View testID={`${testID}-loading`} aria-label={t('load.loadingA11y')} aria-busy style={props.style}>
        {props.variant !== 'inline' && <SlowLine testID={testID} on />}
        {props.skeleton}
      </View>
    );
  }
  if (state.kind !== 'data') return <Failure {...props} state={state} />;
  return (
    <View testID={testID} style={props.style}>
      {props.statusLine !== false && (
        <LoadStatusLine
          testID={testID}
          state={state}
          savedAt={props.savedAt}
          onRetry={props.onRetry}
          timeZone={props.timeZone}
        />
      )}
      {state.empty && props.empty ? props.empty : props.children}
    </View>
  );
}

type FailureState = Exclude<LoadState, { kind: 'loading' | 'data' }>;

function failureText(state: FailureState, props: LoadFrameProps, t: Translate): string {
  if (state.kind === 'offlineNone') return props.offlineNoneText ?? t('load.offlineNone');
  if (state.kind === 'forbidden') return t('load.forbidden');
  return state.busy ? t('load.busy') : (props.errorText ?? t('load.error'));
}

function Failure({ state, ...props }: LoadFrameProps & { state: FailureState }) {
  const theme = useThemeOnly();
  const t = useT();
  const offline = state.kind === 'offlineNone';
  const tone = offline ? theme.tonesGold : theme.tonesRose;
  const Icon = offline ? I.WifiOff : I.AlertTri;
  const text = failureText(state, { ...props, state }, t);
  const testID = `${props.testID}-${offline ? 'offline-none' : state.kind}`;
  const canRetry = state.kind !== 'forbidden';
  const retry = { testID: `${props.testID}-retry`, onPress: props.onRetry };

  if (props.variant === 'inline') {
    return (
      <View testID={testID} role="alert" style={[styles.inline, props.style]}>
        <View style={styles.inlineMessage}>
          <Icon size={16} color={tone.fg} strokeWidth={2} />
          <SubText numberOfLines={2} style={styles.inlineText}>
            {text}
          </SubText>
        </View>
        {canRetry && <RetryLink {...retry} />}
        {props.errorExtra}
      </View>
    );
  }
  return (
    <View testID={testID} role="alert" style={[styles.block, { backgroundColor: tone.bg }, props.style]}>
      <View style={styles.message}>
        <Icon size={20} color={tone.fg} />
        <Text style={[styles.text, { color: tone.fg }]}>{text}</Text>
      </View>
      {(canRetry || props.errorExtra) && (
        <View style={styles.ways}>
          {canRetry && (
            <GhostButton {...retry} icon={I.Refresh}>
              {t('load.retry')}
            </GhostButton>
          )}
          {props.errorExtra}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  inline: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 8, minHeight: 44 },
  inlineMessage: { flexDirection: 'row', alignItems: 'center', gap: 8, flexShrink: 1 },
  inlineText: { flexShrink: 1, fontSize: 13, lineHeight: 18 },
  block: { gap: 12, padding: 16, borderRadius: 18 },
  message: { flexDirection: 'row', gap: 10 },
  text: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
  ways: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, paddingLeft: 30 },
});
