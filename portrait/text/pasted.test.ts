/** @jest-environment jsdom */
import { readPasted } from './pasted';

/** The lines that are pasted, and how many pictures are missing in them. */
function paste(html: string) {
  let lost = 0;
  const lines = readPasted(html, () => {
    lost++;
  });
  // The result has one element for each line, or is empty if no line has text. Parsing it again
  // turns escaped signs back into text; headings and paragraphs count alike here.
  const pasted = new DOMParser().parseFromString(lines, 'text/html').body;
  return [Array.from(pasted.children, ({ textContent }) => textContent).join('\n'), lost];
}

/** A formula in a paragraph as Word copies it: in a comment, and as a picture for other programs. */
const fromWord = (formula: string) =>
  `<p class=MsoNormal>当<!--[if gte msEquation 12]><m:oMath>${formula}</m:oMath><![endif]--><![if !msEquation]><span
  lang=EN-US><!--[if gte vml 1]><v:shape id="_x0000_i1025"><v:imagedata src="file:///C:/clip_image001.png"/></v:shape><![endif]-->
  <![if !vml]><img width=30 src="file:///C:/clip_image002.png" v:shapes="_x0000_i1025"><![endif]></span><![endif]><span
  lang=EN-US>趋于1时</span></p>`;
/**
 * The span has no form of its own, so its content is read through. The properties inside the run
 * are skipped, because their name ends in "pr".
 */
const run = (text: string) =>
  `<span style='font-family:"Cambria Math",serif'><m:r><m:rPr><m:sty m:val="p"/></m:rPr>${text}</m:r></span>`;
/**
 * Properties are the first child of a fraction. If they were not skipped, they would be taken for
 * the numerator, and the numerator for the denominator.
 */
const PR = '<m:fPr><span lang=EN-US><m:ctrlPr></m:ctrlPr></span></m:fPr>';

// Spaces come from the invisible signs beside fractions and exponents: 2, sign, 1/2, sign, x
// becomes "2 1/2 x", as a letter or digit stands on both sides, while 趋 needs no space. Parts with
// an operator get brackets, as in _(i=1) and √(a+b), but sinx does not.
test.each([
  [
    'a fraction from Word',
    fromWord(`<m:f>${PR}<m:num>${run('sinx')}</m:num><m:den>${run('x')}</m:den></m:f>`),
    '当sinx/x趋于1时',
  ],
  [
    'a sum and a root from Word',
    fromWord(
      `<m:nary><m:naryPr><m:chr m:val="∑"/></m:naryPr><m:sub>${run('i=1')}</m:sub><m:sup>${run('n')}</m:sup><m:e>${run('i')}</m:e></m:nary><m:rad><m:radPr><m:degHide m:val="on"/></m:radPr><m:deg/><m:e>${run('a+b')}</m:e></m:rad>`,
    ),
    '当∑_(i=1)^n i√(a+b)趋于1时',
  ],
  [
    'a mixed fraction in MathML',
    '<p>长<math><mn>2</mn><mfrac><mn>1</mn><mn>2</mn></mfrac><mi>x</mi></math>米</p>',
    '长2 1/2 x米',
  ],
  [
    'MathML with a second form for the eye',
    '<span class="katex"><span class="katex-mathml"><math><semantics><mrow><msup><mn>10</mn><mn>23</mn></msup><mo>+</mo><msup><mi>f</mi><mo>′</mo></msup><mo>\u2061</mo><mi>x</mi></mrow><annotation encoding="application/x-tex">10^{23}</annotation></semantics></math></span><span class="katex-html" aria-hidden="true">1023</span><img aria-hidden="true" alt="10^{23}"></span>个',
    '10^23+f′x个',
  ],
  [
    'MathML in an attribute',
    '<span class="MathJax" data-mathml="&lt;math&gt;&lt;mfrac&gt;&lt;mi&gt;a&lt;/mi&gt;&lt;mi&gt;b&lt;/mi&gt;&lt;/mfrac&gt;&lt;/math&gt;"><nobr aria-hidden="true">ab</nobr></span>',
    'a/b',
  ],
  [
    'a picture of a formula',
    '<p>当<img alt="sinx/x" src="a.png">趋于1时</p><p><img alt="sinx/x"></p>',
    '当sinx/x趋于1时\nsinx/x',
  ],
  [
    'exponents and indices',
    '<p>10<sup>-23</sup>个H<sub>2</sub>O，log<sub>a</sub>b，21<sup>st</sup>，x<span style="vertical-align:super">n+1</span>，如上<sup>①</sup></p>',
    '10⁻²³个H₂O，log_a b，21st，x^(n+1)，如上①',
  ],
])('%s can be read after pasting', (_, html, expected) => {
  // Nothing may count as lost: the picture that Word adds for other programs is removed before the
  // lines are read.
  expect(paste(html)).toEqual([expected, 0]);
});

// A picture described in Chinese counts as missing and adds no text. A line with nothing else in
// it disappears, whereas an empty table cell keeps its tab. In the second case the final line
// break makes an empty line, but without any text the whole result is empty.
test.each([
  ['<img src="file:///C:/a.png">', '', 1],
  ['<p><img src="a.png" alt="校园风景"></p><br>', '', 1],
  ['<p>见<img src="a.png" alt="校园风景">图</p>', '见图', 1],
  ['<p>一</p><p><img src="a.png" alt="校园风景"></p>二<img src="b.png">', '一\n二', 2],
  ['<p>令<mjx-container><mjx-math aria-hidden="true"></mjx-math></mjx-container></p>', '令', 1],
  ['<table><tr><td>一</td><td><img src="a.png"></td></tr></table>', '一\t', 1],
])('missing pictures are noticed: %s', (html, expected, lost) => {
  expect(paste(html)).toEqual([expected, lost]);
});
