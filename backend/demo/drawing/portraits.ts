import { box, type Drawing, disc, line, mix, oval, path, times } from './Drawing.ts'

export type Face = 'scarf' | 'hair' | 'short' | 'beard' | 'cap' | 'agency'

/** A profile picture. */
export function portrait(d: Drawing, face: Face): string {
  const ground = d.pick(['#f2c9a1', '#bcd9d2', '#f3dfae', '#c9d3ea', '#eebfa6', '#cfe0bd'])
  const skin = d.pick(['#f0c39c', '#e3ab80', '#d29a70', '#f4d0b0'])
  const hair = d.pick(['#2f2523', '#4a3328', '#3a2c3a', '#6a4a35'])
  const cloth = d.pick(['#c8613f', '#3f7a78', '#5a6f9c', '#8a4f5f', '#d8a13f', '#4f6a5a'])
  const second = d.pick(['#2f6f7a', '#b5553c', '#7a5f9a', '#d98a76', '#3f5f78'])
  const shade = mix(skin, '#7a3f2f', 0.2)
  if (face === 'agency') return agency(ground, cloth, second)

  const head = [
    face === 'hair'
      ? path(
          'M362 340 Q344 168 480 168 T598 340 Q622 470 590 566 Q480 590 370 566 Q338 470 362 340Z',
          mix(hair, '#000000', 0.15),
        )
      : '',
    box(436, 420, 88, 110, shade),
    path('M250 720 Q258 560 420 520 Q480 560 540 520 Q702 560 710 720Z', cloth),
    path('M420 520 Q480 566 540 520 L520 506 Q480 540 440 506Z', mix(cloth, '#ffffff', 0.35)),
    face === 'scarf' ? '' : disc(372, 342, 20, shade) + disc(588, 342, 20, shade),
    oval(480, 330, 106, 130, skin),
    ...[436, 524].map((x) => oval(x, 330, 9, 11, '#33262a') + disc(x + 3, 326, 3, '#ffffff')),
    ...[436, 524].map((x) => line(`M${x - 20} 302 Q${x} 292 ${x + 20} 302`, face === 'scarf' ? '#4a3328' : hair, 6)),
    line('M480 338 q10 22 -4 26', shade, 5),
    ...[412, 548].map((x) => disc(x, 372, 18, '#e88f78', 'opacity=".35"')),
  ]
  const smile = path('M440 386 Q480 424 520 386 Q480 404 440 386Z', '#a8473f')
  const top = {
    scarf: [
      path(
        'M480 168 C346 168 340 300 352 400 Q366 500 300 560 Q400 640 480 606 Q560 640 660 560 Q594 500 608 400 C620 300 614 168 480 168Z M480 232 C560 232 580 300 572 372 Q556 462 480 462 T388 372 C380 300 400 232 480 232Z',
        second,
        'fill-rule="evenodd"',
      ),
      line('M352 420 Q400 520 520 566', mix(second, '#000000', 0.2), 6),
      line('M606 430 Q570 520 450 590', mix(second, '#000000', 0.14), 6),
    ],
    hair: [path('M374 380 Q330 180 480 172 T586 380 Q600 300 556 256 Q470 290 404 258 Q366 300 374 380Z', hair)],
    short: [path('M372 320 Q356 180 480 176 T588 320 Q580 262 540 246 Q460 262 412 242 Q384 262 372 320Z', hair)],
    beard: [
      path('M372 320 Q356 190 480 184 T588 320 Q580 262 540 250 Q460 258 412 250 Q384 262 372 320Z', hair),
      path('M374 340 Q378 480 480 486 T586 340 Q574 392 530 382 Q480 366 430 382 Q386 392 374 340Z', hair),
    ],
    cap: [
      path('M372 318 Q372 280 386 262 H574 Q588 280 588 318 Q570 286 480 286 T372 318Z', hair),
      path('M384 270 Q386 170 480 166 T576 270 Q480 244 384 270Z', '#b5403a'),
      ...times(7, (n) => disc(402 + n * 26, 256 - Math.sin((n / 6) * Math.PI) * 9, 4, '#f2cd7f')),
    ],
  }[face]
  return frame(ground, [...head, ...top, smile].join(''))
}

/** The sign of an agency: three houses and a sun. */
function agency(ground: string, first: string, second: string): string {
  const home = (x: number, y: number, w: number, colour: string) =>
    box(x, y, w, 560 - y, colour) +
    path(`M${x - 16} ${y} L${x + w / 2} ${y - 74} L${x + w + 16} ${y}Z`, mix(colour, '#2f2523', 0.25)) +
    times(2, (n) => box(x + w * (0.2 + n * 0.38), y + 34, w * 0.22, 40, '#fff0c9')).join('')
  return frame(
    ground,
    `${disc(590, 240, 58, '#fff3d2')}${home(290, 380, 130, second)}${home(540, 400, 130, mix(second, '#ffffff', 0.3))}${home(400, 320, 160, first)}
     ${box(456, 470, 48, 90, '#fff0c9')}${box(250, 560, 460, 18, mix(first, '#2f2523', 0.4), 'rx="9"')}`,
  )
}

const frame = (ground: string, content: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="205 118 550 550" width="256" height="256">${box(200, 110, 560, 560, ground)}${content}</svg>`
