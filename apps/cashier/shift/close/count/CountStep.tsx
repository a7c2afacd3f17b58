import { RECEH_DENOM_KEY } from '@meradin/domain/shift/drawerCount';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SegmentedTabs } from '../../../kit/controls/SegmentedTabs';
import { I } from '../../../kit/icons/I';
import { useRevealInScroll } from '../../../kit/keyboard/useRevealInScroll';
import { PadGrid } from '../../../kit/pad/PadGrid';
import type { PadKey } from '../../../kit/pad/padKeys';
import { releaseFocus } from '../../../kit/releaseFocus';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { AllDrawersNote } from '../../AllDrawersNote';
import { NoteRow } from '../../NoteRow';
import { CertaintyNotes } from '../CertaintyNotes';
import { CloseColumns } from '../CloseColumns';
import type { CloseSize } from '../closeSize';
import type { CloseShiftFlow } from '../useCloseShift';
import { CloseExtras } from './CloseExtras';
import { CountFigures } from './CountFigures';
import { CountRow } from './CountRow';
import { COUNT_ROWS, piecesOf } from './drawerCount';

const NEXT = 'next';

/** Counts the drawer, note by note or as one sum. */
export function CountStep({
  flow,
  size,
  onClose,
}: {
  flow: CloseShiftFlow;
  size: CloseSize;
  onClose: () => void;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const { drawer, float, needsCount, isTooMuch } = flow;
  const error = isTooMuch ? t('closeShift.countTooLarge') : (float.problem ?? flow.error);
  const { count, row, isLocked, isOutdated } = drawer;
  const byNotes = count.by === 'notes';
  const press = (key: string) => (key === NEXT ? drawer.next() : drawer.press(key as PadKey));
  const goOn = () => {
    // Else its ring stays on the note before, and the next Enter leads back there.
    releaseFocus();
    drawer.next();
  };
  const reveal = useRevealInScroll(row, byNotes, 'y');
  const isPieces = byNotes && row !== RECEH_DENOM_KEY;

  return (
    <CloseColumns
      size={size}
      title={t('closeShift.title.count')}
      isNext
      subtitle={t(byNotes ? 'closeShift.subtitle.count' : 'closeShift.subtitle.total')}
      onClose={onClose}
      top={
        <View style={!size.isPhone && styles.top}>
          <SegmentedTabs
            segments={[
              { id: 'notes', label: t('closeShift.byNotes') },
              { id: 'total', label: t('closeShift.byTotal') },
            ]}
            value={count.by}
            onChange={drawer.countBy}
            fullWidth={size.isPhone}
          />
        </View>
      }
      scrollProps={reveal.scrollProps}
      tray={
        <>
          <AllDrawersNote tills={flow.running.report?.tills} />
          {flow.skipsPreview && <CertaintyNotes flow={flow} />}
          {byNotes &&
            COUNT_ROWS.map((each) => (
              <View key={each} {...reveal.itemProps(each)}>
                <CountRow
                  row={each}
                  pieces={piecesOf(count, each)}
                  isSelected={each === row && !isLocked}
                  onSelect={drawer.choose}
                  disabled={isLocked}
                />
              </View>
            ))}
        </>
      }
      trayFoot={<CloseExtras flow={flow} />}
      paper={
        <View style={{ gap: size.isPhone ? 10 : 16 }}>
          <CountFigures
            size={size}
            label={t('closeShift.row.counted')}
            counted={drawer.counted}
            hasCount={drawer.hasCount}
            isTyped={!byNotes && !isLocked}
            expected={drawer.showsExpected ? flow.running.report!.expected_cash : null}
            expectedLabel={t('closeShift.row.expected')}
          />
          {float.offer && (
            <GhostButton testID="mend-float" disabled={float.busy} onPress={() => void float.offer?.accept()}>
              {float.offer.text}
            </GhostButton>
          )}
          {error && <NoteRow tone={theme.tonesRose} icon={I.AlertTri} text={error} alert />}
          {isLocked ? (
            <NoteRow
              tone={theme.tonesSteel}
              icon={I.Lock}
              text={t(isOutdated ? 'closeShift.blind.outdated' : 'closeShift.blind.locked')}
            />
          ) : (
            <PadGrid
              onKey={press}
              restore={drawer.restore}
              onEnter={byNotes ? goOn : flow.afterCount}
              onHoldBack={() => drawer.press('clear')}
              left={isPieces ? { k: NEXT, face: '↓', label: t('closeShift.nextRow') } : { k: '000' }}
              keyHeight={size.keyHeight}
            />
          )}
        </View>
      }
      foot={
        <>
          {isLocked ? (
            <GhostButton
              onPress={isOutdated ? drawer.beginAnew : () => flow.ask({ kind: 'recount' })}
              style={styles.other}
            >
              {t('closeShift.blind.recount')}
            </GhostButton>
          ) : (
            needsCount && (
              <GhostButton onPress={flow.confirmEmpty} style={styles.other}>
                {t('closeShift.guard.empty')}
              </GhostButton>
            )
          )}
          <PrimaryCta
            testID="count-done"
            label={t('closeShift.countDone')}
            iconAfter={I.ArrowR}
            disabled={needsCount || isTooMuch}
            onPress={flow.afterCount}
            style={styles.main}
          />
        </>
      }
    />
  );
}

const styles = StyleSheet.create({
  top: { flexDirection: 'row' },
  other: { flexShrink: 1 },
  // As wide as its longest word, also in large letters.
  main: { flexGrow: 1, flexShrink: 0, flexBasis: 170 },
});
