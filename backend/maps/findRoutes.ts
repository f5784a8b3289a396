import { parentPort } from 'node:worker_threads'
import type { Position } from 'geojson'
import { findRoute } from './findRoute.ts'

parentPort?.on('message', ([from, to]: [Position, Position]) => parentPort?.postMessage(findRoute(from, to)))
