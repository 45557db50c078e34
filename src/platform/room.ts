/** A real-time room between browsers, as the sandbox offers it: its socket tells who is in, sound and pictures go from one to the other. */

export interface Player {
  userID: string
  mic: boolean
  camera: boolean
  /** Shown smoother. */
  beauty?: boolean
  stream?: MediaStream
}
interface Frame {
  members?: Player[]
  from?: string
  description?: RTCSessionDescriptionInit
  candidate?: RTCIceCandidateInit
}

const end = (stream?: MediaStream) => stream?.getTracks().forEach(track => track.stop())

export class Room {
  players: Player[] = []
  stream?: MediaStream
  private left = false
  private wasIn = false
  /** What the user has switched on or off. */
  private state: Partial<Player> = {}
  private socket?: WebSocket
  private links = new Map<string, RTCPeerConnection>()

  constructor(
    private me: string,
    private changed: (players: Player[]) => void,
  ) {}

  /** Rejects when the user refuses microphone or camera, or the room refuses the user. When the line breaks later, the room is entered again until the user leaves. */
  async enter(address: string, video: boolean) {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true, video })
    if (this.left) return end(stream)
    this.stream = stream
    await this.connect(address)
  }

  private connect(address: string) {
    const socket = (this.socket = new WebSocket(address))
    return new Promise<void>((resolve, reject) => {
      socket.onopen = () => this.send(this.state) // the room forgets it when a user leaves
      socket.onmessage = ({ data }) => {
        this.wasIn = true // the first frame says so
        resolve()
        void this.receive(JSON.parse(String(data)) as Frame)
      }
      socket.onclose = () => {
        reject(new Error('the room is closed'))
        this.take([])
        if (this.wasIn) setTimeout(() => this.left || this.connect(address).catch(() => {}), 1000)
      }
    })
  }

  leave() {
    this.left = true
    this.socket?.close()
    this.take([])
    end(this.stream)
  }

  /** The others hear and see nothing of what is off. */
  publish(on: Partial<Pick<Player, 'mic' | 'camera' | 'beauty'>>) {
    const set = (tracks: MediaStreamTrack[] = [], enabled?: boolean) =>
      enabled !== undefined && tracks.forEach(track => Object.assign(track, { enabled }))
    set(this.stream?.getAudioTracks(), on.mic)
    set(this.stream?.getVideoTracks(), on.camera)
    Object.assign(this.state, on)
    this.send(on)
  }

  /** The camera at the front or at the back, where there are two. */
  async turn(front: boolean) {
    const old = this.stream?.getVideoTracks()[0]
    if (!old) return
    old.stop() // phones open one camera at a time
    const facing = { video: { facingMode: front ? 'user' : 'environment' } }
    const [track] = (await navigator.mediaDevices.getUserMedia(facing)).getVideoTracks()
    if (this.left) return track!.stop()
    track!.enabled = old.enabled
    this.stream!.removeTrack(old)
    this.stream!.addTrack(track!)
    for (const link of this.links.values())
      void link
        .getSenders()
        .find(sender => sender.track === old)
        ?.replaceTrack(track!)
  }

  private send(frame: object) {
    if (this.socket?.readyState === WebSocket.OPEN) this.socket.send(JSON.stringify(frame))
  }

  private take(members: Player[]) {
    const old = this.players
    this.players = members
      .filter(({ userID }) => userID !== this.me)
      .map(player => ({ ...player, stream: old.find(({ userID }) => userID === player.userID)?.stream }))
    for (const [id, link] of this.links)
      if (!this.players.some(({ userID }) => userID === id)) {
        link.close()
        this.links.delete(id)
      }
    this.changed(this.players)
  }

  private link(id: string) {
    const known = this.links.get(id)
    if (known) return known
    const link = new RTCPeerConnection()
    this.links.set(id, link)
    this.stream!.getTracks().forEach(track => link.addTrack(track, this.stream!))
    link.onicecandidate = ({ candidate }) => candidate && this.send({ to: id, candidate })
    link.ontrack = ({ streams: [stream] }) => {
      this.players = this.players.map(player => (player.userID === id ? { ...player, stream } : player))
      this.changed(this.players)
    }
    return link
  }

  private async receive({ members, from, description, candidate }: Frame) {
    if (members) {
      this.take(members)
      // of two, one calls
      for (const { userID } of this.players)
        if (this.me > userID && !this.links.has(userID)) await this.describe(userID)
    } else if (candidate) await this.link(from!).addIceCandidate(candidate)
    else if (description) {
      await this.link(from!).setRemoteDescription(description)
      if (description.type === 'offer') await this.describe(from!)
    }
  }

  private async describe(id: string) {
    const link = this.link(id)
    await link.setLocalDescription()
    this.send({ to: id, description: link.localDescription })
  }
}
