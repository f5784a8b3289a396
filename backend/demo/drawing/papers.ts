import { box, type Drawing, disc, height, line, path, times, width } from './Drawing.ts'

const words = (x: number, y: number, size: number, colour: string, content: string, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" fill="${colour}" font-family="Cairo, sans-serif" text-anchor="middle" direction="rtl" ${more}>${content}</text>`

/** The slip of a money transfer, photographed on a table. */
export function transferSlip(d: Drawing, amount: string, payer: string): string {
  const lean = d.between(-5, 5)
  const row = (y: number, label: string, value: string) =>
    words(610, y, 21, '#8a8175', label) +
    words(400, y, 23, '#3a3530', value, 'font-weight="700"') +
    line(`M300 ${y + 16} H660`, '#e6ddcd', 2)
  return d.finish(`${box(0, 0, width, height, '#b98a62')}
    ${times(9, (n) => box(0, n * 84, width, 3, '#8f6746', 'opacity=".5"')).join('')}
    <g transform="rotate(${lean} 480 360)">
      ${box(272, 52, 440, 636, '#3b2a20', 'opacity=".25"')}${box(260, 40, 440, 636, '#fffaf0')}
      ${box(260, 40, 440, 92, '#e2b13c')}${words(480, 98, 34, '#3d3320', 'وصل تحويل', 'font-weight="700"')}
      ${row(196, 'المرسل', payer)}${row(256, 'المبلغ', amount)}${row(316, 'العملية', `${d.between(100_000, 999_999)}`)}${row(376, 'المستفيد', 'تافيلو')}
      ${disc(480, 500, 66, 'none', 'stroke="#3f8f6b" stroke-width="7"')}
      ${path('M448 502 l22 22 l44 -48', 'none', 'stroke="#3f8f6b" stroke-width="11" stroke-linecap="round" stroke-linejoin="round"')}
      ${words(480, 614, 24, '#3f8f6b', 'تمت العملية بنجاح', 'font-weight="700"')}
    </g>`)
}
