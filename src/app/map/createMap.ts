import { addProtocol, MapLibreMap, type MapOptions, setWorkerUrl } from 'maplibre-gl'
import workerUrl from 'maplibre-gl/dist/maplibre-gl-worker.mjs?worker&url'
import 'maplibre-gl/dist/maplibre-gl.css'
import { isGzipped } from '../../core/maps/server/answers.ts'
import { tileServerAddress } from '../../core/maps/server/TileServer.ts'
import { tileServer } from '../../core/maps/tileServer.ts'

setWorkerUrl(workerUrl)

/** Used in place of the tile server's address: for any address that begins with http, the map would ask the network. */
const scheme = 'tavelo'

addProtocol(scheme, async ({ url, type }) => {
  const answer = await tileServer.handleRequest(new Request(url.replace(`${scheme}://`, `${tileServerAddress}/`)))
  // Where a map ends there is no tile, and that is no error.
  if (answer.status === 204) return { data: new ArrayBuffer(0) }
  if (!answer.ok) throw new Error(await answer.text())
  if (type === 'json') return { data: await answer.json() }
  return { data: await unpacked(await answer.arrayBuffer()) }
})

function unpacked(data: ArrayBuffer): ArrayBuffer | Promise<ArrayBuffer> {
  if (!isGzipped(new Uint8Array(data))) return data
  return new Response(new Blob([data]).stream().pipeThrough(new DecompressionStream('gzip'))).arrayBuffer()
}

const locale = {
  'Map.Title': 'خريطة',
  'AttributionControl.ToggleAttribution': 'مصادر الخريطة',
  'CooperativeGesturesHandler.WindowsHelpText': 'استخدم Ctrl مع التمرير لتكبير الخريطة',
  'CooperativeGesturesHandler.MacHelpText': 'استخدم ⌘ مع التمرير لتكبير الخريطة',
  'CooperativeGesturesHandler.MobileHelpText': 'حرّك الخريطة بإصبعين',
}

/** Creates a map that gets everything from this device. Raises where the phone can't draw maps. */
export function createMap(options: MapOptions): MapLibreMap {
  const map = new MapLibreMap({
    attributionControl: { compact: true },
    locale,
    ...options,
    transformRequest: (url) => ({ url: url.replace(`${tileServerAddress}/`, `${scheme}://`) }),
  })
  // Starts the map with folded credits: unfolded, they would cover a third of a small map.
  map.getContainer().querySelector('.maplibregl-ctrl-attrib')?.classList.add('maplibregl-compact')
  return map
}
