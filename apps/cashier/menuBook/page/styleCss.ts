/*
 * Turns a table of styles into one string of CSS when the module loads. Each style gives a light
 * and a dark set of colours, a run of shape properties and sometimes rules of its own. The colours
 * become custom properties under [data-style], and the dark ones override them where
 * [data-theme=dark] is on the same element. Rules of its own are prefixed, so that they touch only
 * a page in that style.
 */
import { BOOK_DESK_COLORS, type BookStyle } from '../bookStyles';

/**
 * Field names become property names: dots is written as --dots. Renaming a field therefore also
 * means changing every rule that uses var() with the old name.
 */
interface Look {
  leaf: string;
  slip: string;
  ink: string;
  soft: string;
  rule: string;
  dots: string;
  act: string;
  on: string;
  /** Behind a picture, and where there is none. */
  ground: string;
}

/**
 * Shape is written once, in the light block, and holds in the dark theme too, because the dark
 * block sets only colours and shadows.
 */
interface Style {
  light: Look;
  dark: Look;
  /** What both have: faces, corners and the way a section begins. */
  shape: string;
  extra?: string;
}

/**
 * Already sets the weights of names and titles, which the styles built on PLAIN add for
 * themselves. Both strings must end with a semicolon, since more properties are joined straight
 * on.
 */
const SERIF = `--display:"Bodoni Moda","Songti SC","Noto Serif CJK SC",serif;--name-weight:500;--title-weight:500;--say-font:italic 500;`;
const PLAIN = `--display:Jost,"PingFang SC","Noto Sans CJK SC",sans-serif;--say-font:400;`;

const STYLES: Record<BookStyle, Style> = {
  /** A printed menu of an old restaurant: a framed leaf, centred headings. */
  klasik: {
    light: look(
      '#f8f3e6',
      '#fdfaf1',
      '#2b1a14',
      '#6a5645',
      '#ddcfb4',
      '#b9a27c',
      '#7c1f22',
      '#fff6ea',
      '#ece1ca',
    ),
    dark: look(
      '#211a15',
      '#2a211b',
      '#f3e9d8',
      '#bda98e',
      '#3d3127',
      '#6a5640',
      '#b04640',
      '#fff6ea',
      '#33291f',
    ),
    shape: `${SERIF}--sec-font:600;--sec-align:center;--photo-r:3px;--slip-r:0px;--button-r:6px;--card-r:6px;`,
    extra: `
.leaf::after{content:"";position:absolute;inset:10px;border:1px solid var(--dots);outline:1px solid var(--rule);outline-offset:-5px;pointer-events:none}
.sec::after{content:"";display:block;width:72px;margin:8px auto 0;border-top:3px double var(--dots)}`,
  },
  /** A coffee shop's leaf of paper, with an italic hand. */
  kafe: {
    light: look(
      '#fbf7f0',
      '#fffdf9',
      '#2b1b12',
      '#665140',
      '#e4d8c8',
      '#b9a48f',
      '#8c3a22',
      '#fff9f2',
      '#f0e6d8',
    ),
    dark: look(
      '#241a13',
      '#2e221a',
      '#f6ebdf',
      '#c0a993',
      '#40312a',
      '#6f5a4a',
      '#b4553a',
      '#fff9f2',
      '#382a20',
    ),
    shape: `${SERIF}--sec-font:italic 500;--sec-align:left;--photo-r:10px;--slip-r:0px;--button-r:32px;--card-r:20px;`,
  },
  /** Bold and quick to read, for places where people queue. */
  modern: {
    light: look(
      '#ffffff',
      '#ffffff',
      '#141414',
      '#5c5c5a',
      '#e6e6e3',
      '#bdbdb8',
      '#c2381a',
      '#ffffff',
      '#f1f0ec',
    ),
    dark: look(
      '#18181b',
      '#222226',
      '#f5f5f4',
      '#a9a9a6',
      '#323236',
      '#5a5a60',
      '#e2583a',
      '#ffffff',
      '#29292e',
    ),
    shape: `${PLAIN}--name-weight:600;--title-weight:600;--sec-font:600;--sec-align:left;--photo-r:18px;--slip-r:20px;--button-r:18px;--card-r:24px;`,
  },
  /** Nothing but dishes and prices. */
  minimal: {
    light: look(
      '#fafaf8',
      '#ffffff',
      '#232322',
      '#6b6b68',
      '#e7e7e4',
      '#c4c4c0',
      '#232322',
      '#ffffff',
      '#f0f0ed',
    ),
    dark: look(
      '#222223',
      '#2a2a2b',
      '#ededeb',
      '#a5a5a2',
      '#363637',
      '#59595a',
      '#ededeb',
      '#1b1b1c',
      '#2e2e2f',
    ),
    shape: `${PLAIN}--name-weight:400;--title-weight:400;--sec-font:400;--sec-align:left;--photo-r:0px;--slip-r:0px;--button-r:0px;--card-r:0px;`,
    extra: `.sec{font-size:1.25rem;letter-spacing:.02em}.plus{border-radius:0;box-shadow:none}.dots{border-bottom-style:solid;border-width:1px;border-color:var(--rule)}`,
  },
  /** Glass over an evening sky. Drawn without blurring, which cheap tablets can't do while they scroll. */
  kaca: {
    light: look(
      'rgba(255,255,255,.66)',
      '#fbfaff',
      '#1e1b3a',
      '#5a5680',
      '#dcd9f2',
      '#b3adde',
      '#5546c8',
      '#ffffff',
      '#ece9fb',
    ),
    dark: look(
      'rgba(38,41,84,.66)',
      '#22264f',
      '#eeecff',
      '#b3aee0',
      '#393d70',
      '#5d6199',
      '#8a7cf5',
      '#12142f',
      '#2c3060',
    ),
    shape: `${PLAIN}--name-weight:500;--title-weight:600;--sec-font:600;--sec-align:left;--photo-r:22px;--slip-r:24px;--button-r:32px;--card-r:28px;`,
    extra: `
#root[data-style=kaca]{background-image:radial-gradient(at 12% 8%,#cfe8f7,transparent 46%),radial-gradient(at 92% 88%,#f6d3e6,transparent 50%)}
#root[data-style=kaca][data-theme=dark]{background-image:radial-gradient(at 12% 8%,#25406b,transparent 46%),radial-gradient(at 92% 88%,#47265c,transparent 50%)}`,
  },
  /** The till's own colours. */
  meradin: {
    light: look(
      '#f5f9ff',
      '#ffffff',
      '#0f172a',
      '#475569',
      '#dbe5f3',
      '#b4c4dc',
      '#1d4ed8',
      '#ffffff',
      '#e8f0fe',
    ),
    dark: look(
      '#131d3b',
      '#1a2547',
      '#f1f5f9',
      '#a9b8d4',
      '#2a3860',
      '#4a5b88',
      '#3b6cf0',
      '#ffffff',
      '#21305a',
    ),
    shape: `${PLAIN}--name-weight:600;--title-weight:600;--sec-font:600;--sec-align:left;--photo-r:16px;--slip-r:24px;--button-r:16px;--card-r:24px;`,
  },
};

/**
 * Takes the nine colours by position. The type asks only for the first and the cast hides the
 * rest, so a missing one would be written out as "undefined". It has to stay a function
 * declaration: STYLES calls it further up, before a constant would have its value.
 */
function look(...[leaf, slip, ink, soft, rule, dots, act, on, ground]: [string, ...string[]]): Look {
  return { leaf, slip, ink, soft, rule, dots, act, on, ground } as Look;
}

function colours(style: BookStyle, theme: 'light' | 'dark'): string {
  const look = STYLES[style][theme];
  // For places that can't let anything shine through. The light leaf of kaca is
  // rgba(255,255,255,.66), so its slip colour #fbfaff is used; klasik starts with # and keeps
  // #f8f3e6. A see-through colour must therefore not be written as hex with alpha, which would
  // pass as solid.
  const leafSolid = look.leaf.startsWith('#') ? look.leaf : look.slip;
  const values = Object.entries({ ...look, 'leaf-solid': leafSolid, desk: BOOK_DESK_COLORS[style][theme] });
  // Shadows and veil depend on the theme alone and are the same in all styles.
  const shades =
    theme === 'light'
      ? '--leaf-shadow:0 0 28px rgba(70,50,30,.16);--slip-shadow:0 2px 14px rgba(70,50,30,.16);--veil:rgba(40,28,18,.42);'
      : '--leaf-shadow:0 0 28px rgba(0,0,0,.4);--slip-shadow:0 2px 14px rgba(0,0,0,.4);--veil:rgba(0,0,0,.6);';
  return values.map(([name, value]) => `--${name}:${value};`).join('') + shades;
}

/** The rules of a style alone: its page holds no other. */
const scoped = (style: BookStyle, css = '') =>
  css
    .split('\n')
    .join('')
    .replace(
      /(^|\})([^{}]+)\{/g,
      (_, end: string, selector: string) =>
        `${end}${selector.includes('[data-style') ? selector : `[data-style=${style}] ${selector}`}{`,
    );

/**
 * Two attributes in the dark selector outweigh the one before it, so dark wins wherever both
 * match. In a style's own rules, .leaf::after of klasik becomes [data-style=klasik] .leaf::after,
 * while a selector that already names [data-style, as in kaca, is left as it is.
 */
export const STYLE_CSS = (Object.keys(STYLES) as BookStyle[])
  .map(
    (style) =>
      `[data-style=${style}]{${STYLES[style].shape}--plain:Jost,"PingFang SC","Noto Sans CJK SC",sans-serif;--chinese:"Songti SC","Noto Serif CJK SC",serif;${colours(style, 'light')}}` +
      `[data-style=${style}][data-theme=dark]{${colours(style, 'dark')}}${scoped(style, STYLES[style].extra)}`,
  )
  .join('\n');
