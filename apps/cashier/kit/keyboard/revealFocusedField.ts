import type { ScrollView } from 'react-native';
import { focusedField } from './focusedField';
import { revealInScroll } from './revealInScroll';

/** Room for the label above a field and the hint below it. */
const REVEAL_GAP = 28;

/** Scrolls the field that is typed into back into sight, when it lies in this scroll view. */
export function revealFocusedField(scrollView: ScrollView): void {
  const field = focusedField();
  const viewport = scrollView.getNativeScrollRef();
  const content = viewport?.firstElementChild;
  if (!field || !viewport || !content?.contains(field)) return;

  const { y: contentTop } = content.getBoundingClientRect();
  const { y: fieldTop, height } = field.getBoundingClientRect();
  const { y: viewportTop, height: viewportH } = viewport.getBoundingClientRect();
  const target = revealInScroll({
    top: fieldTop - contentTop,
    bottom: fieldTop - contentTop + height,
    margin: REVEAL_GAP,
    scrollY: viewportTop - contentTop,
    viewportH,
  });
  if (target !== null) scrollView.scrollTo({ y: target, animated: true });
}
