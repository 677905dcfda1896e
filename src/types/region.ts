export interface Region {
  id: number
  name: string
  /** 1 province, 2 city, 3 district. */
  level: 1 | 2 | 3
}

export interface RegionEndpoints {
  /** The regions right below one; 0 for the provinces. */
  '/api/address/lists': { asked: { pid: number }, answer: Region[] }
}
