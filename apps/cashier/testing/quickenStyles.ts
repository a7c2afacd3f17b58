type Name = 'display' | 'visibility';

/**
 * Each search for a button asks every element on the page whether it can be seen. The imitated page reads all
 * styles for that, which takes longer than everything else in a test: here it reads only those that can hide.
 */
export function quickenStyles() {
  const whole = window.getComputedStyle.bind(window);
  const ofTags = new Map<string, string>();
  let rules: CSSStyleRule[] = [];
  let read = 0;

  function rulesThatHide() {
    const all = Array.from(document.styleSheets, ({ cssRules }) => cssRules);
    const count = all.reduce((sum, { length }) => sum + length, 0);
    if (count === read) return rules;
    read = count;
    rules = all
      .flatMap((list) => Array.from(list as Iterable<CSSStyleRule>))
      .filter(({ style, selectorText }) => style && !selectorText.includes('::'))
      .filter(({ style }) => style.display || style.visibility);
    return rules;
  }

  const given = (element: HTMLElement, name: Name) =>
    element.style?.[name] ||
    rulesThatHide().findLast(({ style, selectorText }) => style[name] && element.matches(selectorText))
      ?.style[name];

  function styleOf(element: HTMLElement, name: Name): string {
    const own = given(element, name);
    if (own) return own;
    if (name === 'visibility')
      return element.parentElement ? styleOf(element.parentElement, name) : 'visible';
    const { tagName } = element;
    if (!ofTags.has(tagName)) ofTags.set(tagName, whole(element).display);
    return ofTags.get(tagName)!;
  }

  window.getComputedStyle = (element, pseudo) =>
    pseudo || !element.isConnected
      ? whole(element, pseudo)
      : new Proxy({} as CSSStyleDeclaration, {
          get(_nothing, name) {
            if (name === 'display' || name === 'visibility') return styleOf(element as HTMLElement, name);
            if (name === 'getPropertyValue')
              return (asked: string) => window.getComputedStyle(element)[asked as Name];
            return Reflect.get(whole(element), name);
          },
        });
}
