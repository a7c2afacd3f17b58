import { type ComponentType, type Ref, useEffect, useEffectEvent, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useFontScale } from '../kit/text/textScale';
import type { PageFrameHandle, PageFrameProps } from '../platform/pageFrameProps';
import { loadBookParts } from './bookParts';
import { bookDeskColor } from './bookStyles';
import type { MenuBookData } from './bookTypes';
import { bookWatchdog } from './bookWatchdog';
import { type BookHtmlOptions, buildNativeBookHtml } from './buildNativeBookHtml';

export interface MenuBookView extends BookHtmlOptions {
  data: MenuBookData;
}

const LARGEST_TEXT = 1.3;

/** In percent. Larger letters would leave no room for dishes. */
export const bookTextZoom = (fontScale: number): number =>
  Math.round(Math.min(fontScale > 0 ? fontScale : 1, LARGEST_TEXT) * 100);

/** The system's back button and Escape leave the guests where they are. */
export const showHoldHint = (page: PageFrameHandle | null): void => page?.call('__menuBookHint');

/** Fills its place with the guests' book. Another `view` is another page. */
export function BookPage(props: {
  view: MenuBookView;
  page?: Ref<PageFrameHandle>;
  /** What the page said; `parseRuntimeMessage` reads it. */
  onMessage: (data: unknown) => void;
  /** Once for each page: it didn't come up, or it has ended. */
  onFailure: (error: Error) => void;
}) {
  const { view } = props;
  const insets = useSafeAreaInsets();
  const textZoom = bookTextZoom(useFontScale());
  const desk = bookDeskColor(view.style, view.theme);
  const [built, setBuilt] = useState<{
    view: MenuBookView;
    html: string;
    Frame: ComponentType<PageFrameProps>;
  }>();
  const fail = useEffectEvent(props.onFailure);
  // biome-ignore lint/correctness/useExhaustiveDependencies: each page has a watch of its own
  const watch = useMemo(() => bookWatchdog((error) => fail(error)), [view]);

  useEffect(() => {
    let isGone = false;
    // Some devices have no web view: they have a till all the same.
    Promise.all([loadBookParts(), import('../platform/PageFrame')])
      .then(([parts, { PageFrame: Frame }]) => {
        if (!isGone) setBuilt({ view, html: buildNativeBookHtml(view.data, view, parts), Frame });
      })
      .catch((error) => !isGone && watch.fail(error));
    return () => {
      isGone = true;
      watch.cancel();
    };
  }, [view, watch]);

  const { top, right, bottom, left } = insets;
  const padding = { paddingTop: top, paddingRight: right, paddingBottom: bottom, paddingLeft: left };
  return (
    <View style={[styles.fill, padding, { backgroundColor: desk }]}>
      {built?.view === view && (
        <built.Frame
          ref={props.page}
          html={built.html}
          background={desk}
          textZoom={textZoom}
          label={view.data.name}
          onMessage={(data) => {
            watch.heard(data);
            props.onMessage(data);
          }}
          onLoadEnd={watch.loaded}
          onFailure={watch.fail}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
