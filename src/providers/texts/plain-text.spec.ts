import { plainText } from './plain-text';

it.each([
  ['first<br>second<BR />third', 'first\nsecond\nthird'],
  ['<p style="color: red">A <b>big</b> sale</p>', 'A big sale\n'],
  ['5 < 6, a <b and b> c, <script>', '5 < 6, a <b and b> c, <script>'],
  ['Tea&nbsp;&amp;&nbsp;cake &amp;lt;', 'Tea & cake &lt;'],
])('reads %s without its markup', (markup, words) => expect(plainText(markup)).toBe(words));
