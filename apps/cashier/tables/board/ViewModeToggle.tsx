import { useT } from '../../i18n/I18nProvider';
import { Segment, SegmentTrack } from '../../kit/controls/Segment';
import { I, type IconComponent } from '../../kit/icons/I';
import type { BoardView } from './boardPrefs';

const ICONS: Record<BoardView, IconComponent> = { kompak: I.Grid, lega: I.Rows, peta: I.Map };

/** How the board shows its tables. */
export function ViewModeToggle(props: {
  views: readonly BoardView[];
  view: BoardView;
  onChange: (view: BoardView) => void;
}) {
  const t = useT();
  return (
    <SegmentTrack role="tablist" style={{ flexShrink: 0 }}>
      {props.views.map((view) => (
        <Segment
          key={view}
          role="tab"
          testID={`board-view-${view}`}
          label={t(`tables.view.${view}`)}
          icon={ICONS[view]}
          iconOnly
          selected={view === props.view}
          onPress={() => props.onChange(view)}
        />
      ))}
    </SegmentTrack>
  );
}
