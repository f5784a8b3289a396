/** The file to which a download is written. It takes bytes at any position. */
export interface TransferTarget {
  getSize(): number
  write(bytes: Uint8Array<ArrayBuffer>, options: { at: number }): number
  truncate(size: number): void
}

/**
 * The part of the file that one connection fetches; `next` is the first missing byte. An infinite `end` means the whole
 * file.
 */
interface Range {
  next: number
  end: number
}

/** The network is gone, or the server can't answer now. What has arrived is kept, and the rest can be fetched later. */
export class LostConnection extends Error {}

/** The server answers, but not with the part that was asked for. */
class RefusedRange extends Error {
  override readonly name = 'RefusedRange'
}

/** The device is full. Browsers raise no error then: the file stays too small, or writing returns an odd number. */
class NoRoom extends Error {
  override readonly name = 'NoRoom'
}

const rangeCount = 8
/** For smaller files several connections are no faster than one. */
const worthSplitting = 5 * 1024 * 1024
/** A browser opens six connections to a host, and the app needs some itself. */
const connectionsAtOnce = 4
const silence = 30_000
const triesInVain = 5

/**
 * Fetches one file, a large one in several parts at once. It can be stopped and run again at any time: it remembers
 * what has arrived, and only fetches the rest.
 */
export class FileTransfer {
  /** The size of the file, once the server has told it. */
  total: number | undefined
  private ranges: Range[] | undefined

  constructor(
    private readonly address: string,
    private readonly pause = 1000,
  ) {}

  get arrived(): number {
    const missing = this.ranges?.reduce((sum, { next, end }) => sum + end - next, 0) ?? 0
    if (Number.isFinite(missing)) return this.ranges ? (this.total ?? 0) - missing : 0
    return this.ranges?.[0]?.next ?? 0
  }

  /** Returns when the whole file has arrived. Raises when the transfer is stopped, lost or refused. */
  async run(target: TransferTarget, stop: AbortSignal, report: () => void): Promise<void> {
    this.ranges ??= await this.persist(() => this.plan(target, stop), stop)
    // The user learns the size before paying for the data.
    report()
    try {
      await this.fetchRanges(this.ranges, target, stop, report)
    } catch (error) {
      const isFirstWord = this.ranges.length === 1 && this.arrived === 0
      if (!(error instanceof RefusedRange) || isFirstWord) throw error
      this.beginAnew(target)
      await this.fetchRanges(this.ranges, target, stop, report)
    }
  }

  /** Asks for one byte, to learn the size of the file and whether the server sends it in parts. */
  private async plan(target: TransferTarget, stop: AbortSignal): Promise<Range[]> {
    const connection = new Connection()
    const answer = await this.ask('bytes=0-0', stop, connection).finally(() => connection.close())
    const total = answer.status === 206 ? totalIn(answer) : undefined
    if (total === undefined || total < worthSplitting) return [{ next: 0, end: Number.POSITIVE_INFINITY }]
    this.total = total
    // Takes the room for the whole file now, so that a full phone fails before the user has paid for most of the data.
    target.truncate(total)
    if (target.getSize() < total) throw new NoRoom('The file has no room')
    const size = Math.ceil(total / rangeCount)
    return Array.from({ length: rangeCount }, (_, place) => ({
      next: place * size,
      end: Math.min((place + 1) * size, total),
    }))
  }

  private beginAnew(target: TransferTarget): void {
    this.total = undefined
    this.ranges = [{ next: 0, end: Number.POSITIVE_INFINITY }]
    target.truncate(0)
  }

  private async fetchRanges(ranges: Range[], target: TransferTarget, stop: AbortSignal, report: () => void) {
    const failure = new AbortController()
    const signal = anyOf(stop, failure.signal)
    const waiting = ranges.filter(({ next, end }) => next < end)
    const connect = async () => {
      for (let range = waiting.shift(); range && !signal.aborted; range = waiting.shift()) {
        const wanted = range
        await this.persist(() => this.fetchRest(wanted, target, signal, report), signal)
      }
    }
    const connections = Array.from({ length: connectionsAtOnce }, () =>
      connect().catch((error) => {
        failure.abort()
        throw error
      }),
    )
    const ends = await Promise.allSettled(connections)
    stop.throwIfAborted()
    // The first connection that failed has aborted the others, so their errors don't tell the cause.
    const errors = ends.flatMap((end) => (end.status === 'rejected' ? [end.reason] : []))
    const cause = errors.find((error) => error.name !== 'AbortError') ?? errors[0]
    if (cause) throw cause
  }

  /**
   * Repeats a step that the network has interrupted, with growing pauses. Gives up after several tries that brought
   * nothing.
   */
  private async persist<T>(step: () => Promise<T>, stop: AbortSignal): Promise<T> {
    let arrived = this.arrived
    let tries = 0
    while (true) {
      try {
        return await step()
      } catch (error) {
        if (stop.aborted || !(error instanceof LostConnection)) throw error
        tries = this.arrived > arrived ? 1 : tries + 1
        arrived = this.arrived
        if (tries === triesInVain) throw error
        await wait(this.pause * 2 ** (tries - 1), stop)
      }
    }
  }

  private async fetchRest(range: Range, target: TransferTarget, stop: AbortSignal, report: () => void): Promise<void> {
    const connection = new Connection()
    const isWhole = this.ranges?.length === 1
    try {
      const answer = await this.ask(`bytes=${range.next}-${isWhole ? '' : range.end - 1}`, stop, connection)
      if (answer.status === 206) this.checkPart(answer, range)
      else if (isWhole) this.restart(answer, range, target)
      else throw new RefusedRange(`HTTP ${answer.status} in place of a part`)

      const reader = answer.body?.getReader()
      for (let piece = await reader?.read(); piece && !piece.done; piece = await reader?.read()) {
        connection.waitOn()
        const { value } = piece
        if (range.next + value.length > range.end) throw new RefusedRange('More came than was asked for')
        if (target.write(value, { at: range.next }) !== value.length) throw new NoRoom('The file was not written')
        range.next += value.length
        report()
      }
      if (range.end === Number.POSITIVE_INFINITY) {
        range.end = range.next
        this.total = range.next
      }
      if (range.next < range.end) throw new LostConnection('The connection ended too soon')
    } catch (error) {
      stop.throwIfAborted()
      if (connection.signal.aborted || error instanceof TypeError) throw new LostConnection(String(error))
      throw error
    } finally {
      connection.close()
    }
  }

  /** Raises unless the answer begins at the right byte and belongs to the same file as the other parts. */
  private checkPart(answer: Response, range: Range): void {
    // A host may leave out the size of the whole file.
    const total = totalIn(answer) ?? (this.ranges?.length === 1 ? range.next + lengthOf(answer) : undefined)
    const first = Number(/^bytes (\d+)-/.exec(answer.headers.get('content-range') ?? '')?.[1] ?? range.next)
    if (first !== range.next || (this.total !== undefined && total !== undefined && total !== this.total)) {
      throw new RefusedRange('The file has changed')
    }
    if (range.end === Number.POSITIVE_INFINITY && total && total > range.next) {
      this.total = total
      range.end = total
    }
  }

  /** Starts from the beginning: the server sends the whole file, although only the rest was asked for. */
  private restart(answer: Response, range: Range, target: TransferTarget): void {
    target.truncate(0)
    this.total = lengthOf(answer) || undefined
    range.next = 0
    range.end = this.total ?? Number.POSITIVE_INFINITY
  }

  /** Requests the file or a part of it. The `Range` header also makes sure that it comes uncompressed. */
  private async ask(range: string, stop: AbortSignal, connection: Connection): Promise<Response> {
    const signal = anyOf(stop, connection.signal)
    const request = { headers: { Range: range }, cache: 'no-store', signal } as const
    const answer = await fetch(this.address, request).catch((error) => {
      stop.throwIfAborted()
      throw new LostConnection(String(error))
    })
    if (answer.status === 429 || answer.status >= 500) throw new LostConnection(`HTTP ${answer.status}`)
    if (answer.status !== 200 && answer.status !== 206) throw new RefusedRange(`HTTP ${answer.status}`)
    return answer
  }
}

/** A connection that aborts itself when nothing has come for a while: a host that is gone doesn't say so. */
class Connection {
  private readonly controller = new AbortController()
  private timer = setTimeout(() => this.controller.abort(), silence)

  get signal(): AbortSignal {
    return this.controller.signal
  }

  /** Call when something has come. */
  waitOn(): void {
    clearTimeout(this.timer)
    this.timer = setTimeout(() => this.controller.abort(), silence)
  }

  close(): void {
    clearTimeout(this.timer)
    this.controller.abort()
  }
}

/** Does the same as `AbortSignal.any`, which Safari has only since 17.4, and Chrome since 116. */
function anyOf(...signals: AbortSignal[]): AbortSignal {
  const controller = new AbortController()
  for (const signal of signals) {
    if (signal.aborted) controller.abort(signal.reason)
    else signal.addEventListener('abort', () => controller.abort(signal.reason))
  }
  return controller.signal
}

const lengthOf = (answer: Response) => Number(answer.headers.get('content-length') ?? 0)

/** The size of the whole file from a header such as "bytes 0-99/2000"; `undefined` for "*" and anything else. */
function totalIn(answer: Response): number | undefined {
  const total = /\/\s*(\d+)\s*$/.exec(answer.headers.get('content-range') ?? '')?.[1]
  return total === undefined ? undefined : Number(total)
}

function wait(milliseconds: number, stop: AbortSignal): Promise<void> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(resolve, milliseconds)
    stop.addEventListener('abort', () => {
      clearTimeout(timer)
      reject(stop.reason)
    })
  })
}
