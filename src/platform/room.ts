/**
 * A room for a call between browsers. Only the sandbox, the demo platform, offers such rooms. The socket of a room says who is in it. Sound
 * and pictures are sent directly between the browsers.
 */

export interface RoomParticipant {
  userID: string
  mic: boolean
  camera: boolean
  /** Whether the beauty filter is on, which makes the user's skin smooth. */
  beauty?: boolean
  stream?: MediaStream
}
interface Frame {
  members?: RoomParticipant[]
  from?: string
  description?: RTCSessionDescriptionInit
  candidate?: RTCIceCandidateInit
}

const stopTracks = (stream?: MediaStream) => stream?.getTracks().forEach(track => track.stop())

export class BrowserCallRoom {
  players: RoomParticipant[] = []
  stream?: MediaStream
  private hasLeft = false
  private wasEntered = false
  private failedTries = 0
  /** Whether the user's microphone, camera and beauty filter are on. The room gets this state again after each new connection. */
  private state: Partial<RoomParticipant> = {}
  private socket?: WebSocket
  private links = new Map<string, RTCPeerConnection>()

  constructor(
    private me: string,
    private changed: (players: RoomParticipant[]) => void,
  ) {}

  /**
   * Enters the room. Rejects when the user doesn't allow the microphone or camera, or when the room can't be entered in four tries. If the
   * connection is lost later, the room is entered again until the user leaves.
   */
  async enter(address: string, video: boolean) {
    const stream = await navigator.mediaDevices.getUserMedia({ audio: true, video })
    if (this.hasLeft) return stopTracks(stream)
    this.stream = stream
    await this.connect(address)
  }

  private connect(address: string) {
    const socket = (this.socket = new WebSocket(address))
    return new Promise<void>((resolve, reject) => {
      socket.onopen = () => this.send(this.state) // sent at each new connection, because the room forgets it when a connection is lost
      socket.onmessage = ({ data }) => {
        this.wasEntered = true // the first message means that the user is in the room
        resolve()
        void this.receive(JSON.parse(String(data)) as Frame)
      }
      socket.onclose = () => {
        this.setMembers([])
        if (!this.wasEntered && ++this.failedTries > 3) return reject(new Error('the room is closed'))
        setTimeout(() => this.hasLeft || this.connect(address).then(resolve, reject), 1000)
      }
    })
  }

  leave() {
    this.hasLeft = true
    this.socket?.close()
    this.setMembers([])
    stopTracks(this.stream)
  }

  /** Switches the microphone, the camera or the beauty filter on or off. Sound or pictures that are off aren't sent to the others. */
  publish(on: Partial<Pick<RoomParticipant, 'mic' | 'camera' | 'beauty'>>) {
    const set = (tracks: MediaStreamTrack[] = [], enabled?: boolean) =>
      enabled !== undefined && tracks.forEach(track => Object.assign(track, { enabled }))
    set(this.stream?.getAudioTracks(), on.mic)
    set(this.stream?.getVideoTracks(), on.camera)
    Object.assign(this.state, on)
    this.send(on)
  }

  /** Changes to the camera at the front or at the back. */
  async switchCamera(front: boolean) {
    const old = this.stream?.getVideoTracks()[0]
    if (!old) return
    old.stop() // the old camera must stop first, because a phone can open only one camera at a time
    const constraints = { video: { facingMode: front ? 'user' : 'environment' } }
    const [track] = (await navigator.mediaDevices.getUserMedia(constraints)).getVideoTracks()
    if (this.hasLeft) return track!.stop()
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

  private setMembers(members: RoomParticipant[]) {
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
    const existing = this.links.get(id)
    if (existing) return existing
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
      this.setMembers(members)
      // Two browsers need only one connection. So of two people in the room, only the one with the greater user id starts it.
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
